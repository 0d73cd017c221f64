import { announce } from '@/lib/dom/announce';
import { isTaskActive } from '@/services/mv/model/clips/clipTask';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import { sceneStatesOf } from '@/services/mv/model/plans/scenePlan';
import { hasVideo } from '../clips/selectors';
import {
  characterGenerationPending,
  hasPendingScriptImages,
  scopeKey,
  scriptLoading,
  storyboardActivity,
} from '../store/selectors';
import type { WorkspaceState as State } from '../store/state';
import { type MvTextKey, mvText } from '../store/texts';
import type { WorkspaceRule } from '../store/workspace';

interface Generation {
  title: MvTextKey;
  isRunning(state: State): boolean;
  /** For each of its results, whether it is there. */
  resultsOf(state: State): boolean[];
}

const GENERATIONS: Generation[] = [
  {
    title: 'step_script',
    isRunning: (state) => scriptLoading(state) || hasPendingScriptImages(state),
    resultsOf: (state) => state.generatedScripts.map(hasReadyImage),
  },
  {
    title: 'character_assets_title',
    isRunning: characterGenerationPending,
    resultsOf: (state) => state.characterImages.map(hasReadyImage),
  },
  {
    title: 'scene_plan_title',
    isRunning: (state) => state.scenePlanRequestRunning || state.busySceneStateIds.length > 0,
    resultsOf: (state) => sceneStatesOf(state.scenePlan).map(({ media_url }) => Boolean(media_url)),
  },
  {
    title: 'step_storyboard',
    isRunning: storyboardActivity,
    resultsOf: (state) => state.storyboards.map(hasReadyImage),
  },
  {
    title: 'step_generation',
    isRunning: (state) => state.clipTasks.some(isTaskActive),
    resultsOf: (state) => state.storyboards.map(({ id }) => hasVideo(state, id)),
  },
];

/** Results appear by themselves, which only the screen shows. */
export const announceResults: WorkspaceRule = (workspace) => {
  const cleanups = GENERATIONS.map(({ title, isRunning, resultsOf }) =>
    workspace.watch(
      (state) => [isRunning(state), scopeKey(state)],
      (begun) => {
        if (!isRunning(begun)) return;
        return () => {
          const state = workspace.get();
          const results = resultsOf(state);
          const ready = results.filter(Boolean).length;
          if (isRunning(state) || scopeKey(state) !== scopeKey(begun) || ready === 0) return;
          announce(`${mvText(title)} · ${mvText('video_status_succeeded')} ${ready}/${results.length}`);
        };
      },
    ),
  );
  return () => {
    for (const cleanup of cleanups) cleanup();
  };
};
