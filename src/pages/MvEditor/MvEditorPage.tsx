import { type ComponentProps, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate, useParams, useSearchParams } from 'react-router';
import { ConflictDialog } from '@/components/overlays/ConflictDialog';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { failureMessage, loadEditorProject } from './editorApi';
import type { MvEditorProject } from './model/editorProject';
import { MvTimelineEditor } from './screen/MvTimelineEditor';
import { discardUnsentMontage, resumeProject, saveMontageOf } from './store/autosave';
import './MvEditorPage.css';

function ResumedEditor({ project, ...props }: ComponentProps<typeof MvTimelineEditor>) {
  const [resumed] = useState(() => resumeProject(project));
  const [opened, setOpened] = useState(resumed.changedElsewhere ? null : resumed.project);

  function choose(keep: (project: MvEditorProject) => void, chosen: MvEditorProject): void {
    keep(chosen);
    setOpened(chosen);
  }

  if (opened) return <MvTimelineEditor project={opened} {...props} />;
  return (
    <ConflictDialog
      onKeepLocal={() => choose(saveMontageOf, resumed.project)}
      onTakeOther={() => choose(discardUnsentMontage, project)}
    />
  );
}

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
      <ResumedEditor project={project} storyboardDisplayUrls={displayUrls} {...{ onBack, onOpenVault }} />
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
