import { useTranslation } from 'react-i18next';
import { useNavigate, useParams, useSearchParams } from 'react-router';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { failureMessage, loadEditorProject } from './editorApi';
import { MvTimelineEditor } from './screen/MvTimelineEditor';
import './MvEditorPage.css';

export default function MvEditorPage() {
  const { t } = useTranslation('aiMvVideo');
  const navigate = useNavigate();
  const { projectId = '' } = useParams();
  const branchId = useSearchParams()[0].get('branch') ?? '';
  const {
    data: project,
    loading,
    error,
  } = useLatestLoad(`${projectId}/${branchId}`, (signal) => loadEditorProject(projectId, branchId, signal));
  const { displayUrls } = useMvProxiedImages(
    (project?.storyboards ?? []).map((shot) => ({
      ...shot,
      image_status: shot.image_url ? 'ready' : 'pending',
    })),
  );

  const onBack = () => navigate(`/ai-mv-video?project=${encodeURIComponent(projectId)}`);

  function onOpenVault(): void {
    const branch = encodeURIComponent(project?.branchId || branchId);
    const returnTo = `/ai-mv-video/editor/${encodeURIComponent(projectId)}?branch=${branch}`;
    navigate('/archive?expand=mv', { state: { returnTo } });
  }

  if (project) {
    return (
      <MvTimelineEditor project={project} storyboardDisplayUrls={displayUrls} {...{ onBack, onOpenVault }} />
    );
  }
  return (
    <main className="mv-editor-status">
      {loading ? (
        <p role="status">{t('editor_loading')}</p>
      ) : (
        <>
          <p role="alert">{failureMessage(error, 'editor_load_failed')}</p>
          <button type="button" className="button" onClick={onBack}>
            {t('back')}
          </button>
        </>
      )}
    </main>
  );
}
