import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { focusArrival } from '@/lib/dom/focusContainer';
import type { MvStep } from '@/services/mv/model/project/steps';
import { maxReachableStep, scopeKey } from './selectors';
import { mvText } from './texts';
import type { Workspace, WorkspaceRule } from './workspace';

export const PAGE_ELEMENT_ID = 'ai-mv-page';
export const PRODUCTION_PLANNER_ELEMENT_ID = 'ai-mv-production-planner';

const TIP_MS = 4000;

export function goToStep(workspace: Workspace, step: MvStep): void {
  if (step <= maxReachableStep(workspace.get()))
    workspace.set({ step, storyboardError: '', clipError: '', scriptError: '' });
}

/** The step on screen closes when another device deletes what it works on, which the user has to be told. */
export const keepStepReachable: WorkspaceRule = (workspace) => {
  let openScope = '';
  return workspace.watch(
    (state) => [state.step, maxReachableStep(state), state.draftStatus, scopeKey(state)],
    (state) => {
      const limit = maxReachableStep(state);
      if (state.step > limit) {
        workspace.set({ step: limit });
        // A stored step that the project doesn't reach was never on screen.
        if (limit < 3 && openScope === scopeKey(state))
          showPassingTip(mvText('step_reset_elsewhere'), TIP_MS);
      } else if (state.draftStatus === 'loaded') openScope = scopeKey(state);
    },
  );
};

/** Two frames: one for React to render the step, one for its layout. */
const afterLayout = (scroll: () => void): void =>
  void requestAnimationFrame(() => requestAnimationFrame(scroll));

export const scrollWorkspaceToTop = (): void =>
  afterLayout(() => {
    const page = document.getElementById(PAGE_ELEMENT_ID);
    if (!page) return;
    for (const element of [page, document.scrollingElement])
      element?.scrollTo({ top: 0, left: 0, behavior: 'instant' });
  });

export const scrollToProductionPlanner = (): void =>
  afterLayout(() => {
    const planner = document.getElementById(PRODUCTION_PLANNER_ELEMENT_ID);
    if (!planner) return;
    planner.scrollIntoView({ block: 'start', behavior: 'smooth' });
    focusArrival(planner);
  });

export const startScriptStepAtTop: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [state.project?.id, state.step],
    (state) => {
      if (state.project && state.step === 2) scrollWorkspaceToTop();
    },
  );
