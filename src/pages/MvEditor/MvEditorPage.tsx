import { type ComponentProps, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate, useParams, useSearchParams } from 'react-router';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { ConflictDialog } from '@/components/overlays/ConflictDialog';
import { isLastOpenProject } from '@/features/mv/lastOpenProject';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { editorText, failureMessage, loadEditorProject } from './editorApi';
import type { MvEditorProject } from './model/editorProject';
import type { EditorView } from './model/editorState';
import { MvTimelineEditor } from './screen/MvTimelineEditor';
import { differencesBetween, resumeProject, saveMontageOf } from './store/autosave';
import './MvEditorPage.css';

function ResumedEditor({ project, ...props }: ComponentProps<typeof MvTimelineEditor>) {
  const [{ project: own, other, editedAt }] = useState(() => resumeProject(project));
  const [chosen, setChosen] = useState<MvEditorProject>();

  function choose(copy: MvEditorProject): void {
    saveMontageOf(copy);
    setChosen(copy);
  }

  if (!other || chosen) return <MvTimelineEditor project={chosen ?? own} {...props} />;
  return (
    <ConflictDialog
      savedAt={editedAt}
      otherSavedAt={project.draftUpdatedAt}
      differences={differencesBetween(own, other).map(editorText)}
      onKeepLocal={() => choose(own)}
      onTakeOther={() => choose(other)}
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
    reload,
  } = useLatestLoad(`${projectId}/${branchId}`, (signal) => loadEditorProject(projectId, branchId, signal));
  // biome-ignore lint/correctness/useExhaustiveDependencies: a project that was read afresh needs another editor.
  const opening = useMemo(randomUuid, [project]);
  const [view, setView] = useState<EditorView>();
  const { displayUrls } = useMvProxiedImages(
    (project?.storyboards ?? []).map((shot) => ({
      ...shot,
      image_status: shot.image_url ? 'ready' : 'pending',
    })),
  );

  function onBack(): void {
    // Pushing another history entry for the workspace would make its back button return here.
    if (isLastOpenProject(projectId)) navigate(-1);
    else navigate(`/ai-mv-video?project=${encodeURIComponent(projectId)}`, { replace: true });
  }

  function onOpenVault(): void {
    const branch = encodeURIComponent(project?.branchId || branchId);
    const returnTo = `/ai-mv-video/editor/${encodeURIComponent(projectId)}?branch=${branch}`;
    navigate('/archive?expand=mv', { state: { returnTo } });
  }

  if (project) {
    return (
      <ResumedEditor
        key={opening}
        onChangedElsewhere={(left) => {
          setView(left);
          void reload({ silent: true });
        }}
        storyboardDisplayUrls={displayUrls}
        {...{ project, view, onBack, onOpenVault }}
      />
    );
  }
  return (
    <main className="mv-editor-status">
      {loading ? (
        <p role="status">{t('editor_loading')}</p>
      ) : (
        <LoadFailed text={failureMessage(error, 'editor_load_failed')} onRetry={reload} />
      )}
      <button type="button" className="button button--small" onClick={onBack}>
        {t('back')}
      </button>
    </main>
  );
}
