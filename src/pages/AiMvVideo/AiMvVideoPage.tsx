import { useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate, useSearchParams } from 'react-router';
import { useStore } from 'zustand';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { noteOpenProject, projectOpenAt } from '@/features/mv/lastOpenProject';
import { MvPage } from '@/features/mv/MvPage';
import { BackWithVault } from '@/features/vault/BackWithVault';
import { useArrivalFocus } from '@/lib/react/useArrivalFocus';
import { useLayer } from '@/lib/react/useLayer';
import { ProjectDashboard } from './dashboard/ProjectDashboard';
import { ProjectWorkspace } from './frame/ProjectWorkspace';
import { startWorkspace } from './startWorkspace';
import { leaveProject } from './store/hydrate';
import { PAGE_ELEMENT_ID } from './store/navigation';
import { WorkspaceContext } from './store/useWorkspace';
import { createWorkspace } from './store/workspace';

export default function AiMvVideoPage() {
  const { language } = useTranslation('aiMvVideo').i18n;
  const navigate = useNavigate();
  const [query] = useSearchParams();
  const { key: entryKey } = useLocation();
  const leftProjectId = useMemo(() => projectOpenAt(entryKey), [entryKey]);
  const linkedProjectId = query.get('project') ?? leftProjectId;
  const [workspace] = useState(() => createWorkspace({ language, linkedProjectId }));
  const [isStarted, setStarted] = useState(false);
  const projectId = useStore(workspace.store, (state) => state.project?.id);

  // Before the first paint, which then shows the device's copy of the list or of the linked project.
  useLayoutEffect(() => {
    const stop = startWorkspace(workspace);
    setStarted(true);
    return stop;
  }, [workspace]);
  useEffect(() => workspace.set({ language }), [workspace, language]);
  useEffect(() => workspace.set({ linkedProjectId }), [workspace, linkedProjectId]);
  useEffect(() => noteOpenProject(entryKey, projectId), [entryKey, projectId]);
  useArrivalFocus(projectId, () => document.querySelector(`#${PAGE_ELEMENT_ID} h1`));

  async function goBack(): Promise<void> {
    if (!projectId) return navigate('/discover-v2');
    leaveProject(workspace);
    if (query.has('project')) await navigate('/ai-mv-video', { replace: true });
  }

  useLayer(Boolean(projectId), goBack);

  if (!isStarted) return null;
  return (
    <WorkspaceContext value={workspace}>
      <MvPage key={projectId} id={PAGE_ELEMENT_ID}>
        {projectId ? <ProjectWorkspace /> : <ProjectDashboard />}
        <AiContentLabel className="ai-mv-notice" kind="generated" notice="all_content_generated" plain />
      </MvPage>
      <BackWithVault key={`back:${projectId}`} accent="gold" onBack={goBack} />
    </WorkspaceContext>
  );
}
