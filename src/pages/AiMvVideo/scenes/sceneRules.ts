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

/** Once there are storyboards the page is locked, but scenes that still need work can be edited. */
export const isScenePlannerDisabled = (state: State): boolean =>
  scriptPageInteractionDisabled(state) && (!scriptPageLocked(state) || areScenesSettled(state));
