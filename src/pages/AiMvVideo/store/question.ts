import { sceneStatesOf } from '@/services/mv/model/plans/scenePlan';
import { mvText } from './texts';
import type { Workspace } from './workspace';

/** Asked before an action that would discard or cost something without saying so. */
export interface Question {
  title: string;
  message: string;
  proceed(): void;
}

/** Ignored while another question is open, for example when the next keystroke asks the same. */
export function ask(workspace: Workspace, question: Question): void {
  if (!workspace.get().question) workspace.set({ question });
}

/** For changes that drop the scene plan. */
export function askToDropScenes(workspace: Workspace, proceed: () => void): void {
  const count = sceneStatesOf(workspace.get().scenePlan).filter(({ media_url }) => media_url).length;
  if (count === 0) proceed();
  else
    ask(workspace, {
      title: mvText('discard_work_title'),
      message: mvText('discard_scenes_message', { count }),
      proceed,
    });
}
