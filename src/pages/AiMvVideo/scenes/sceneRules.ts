import {
  hasSelectedEveryProtagonist,
  scriptPageInteractionDisabled,
  scriptPageLocked,
} from '../store/selectors';
import type { WorkspaceState as State } from '../store/state';

export const canPlanScenes = (state: State): boolean =>
  Boolean(state.selectedScript) &&
  state.beatSegmentPlan?.status === 'confirmed' &&
  hasSelectedEveryProtagonist(state);

export const areScenesSettled = (state: State): boolean =>
  state.scenePlan?.status === 'confirmed' && !state.sceneAssetsNeedReview;

/** On a page that storyboards have locked, scenes that still need work stay within reach. */
export const isScenePlannerDisabled = (state: State): boolean =>
  scriptPageInteractionDisabled(state) && (!scriptPageLocked(state) || areScenesSettled(state));
