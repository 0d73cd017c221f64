import { clipRequest, DEFAULT_VIDEO_MODEL } from '@/services/mv/model/clips/clipRequest';
import { resolveClipSetting } from '@/services/mv/model/clips/clipSettings';
import { VIDEO_MODELS } from '../cloud/records/mv/videoModels';
import { mvProjectWithConfirmedScenes } from './mvProduction';

export const VIDEO_API = '/api/mv-video-generation/mv';
const ALL_CLIPS_MS = 40_000;

/** A project at its third step, with all frames of its storyboards drawn. */
export async function mvProjectWithStoryboards(...args: Parameters<typeof mvProjectWithConfirmedScenes>) {
  const production = await mvProjectWithConfirmedScenes(...args);
  const character_images = production.draft.selectedCharacters.map((id) => ({ id }));
  await production.generate('/api/mv-video/storyboards/generate', { character_images });
  await production.call('PATCH', production.projectPath, { current_step: 3 });
  let drawn = await production.finishJobs();
  while (drawn.draft.storyboards.some((shot) => shot.image_status === 'pending')) {
    drawn = await production.finishJobs();
  }
  return {
    ...production,
    ...drawn,
    ids: { project_id: production.projectId, branch_id: production.branchId },
  };
}

/** The same with a finished first clip for every storyboard. */
export async function mvProjectWithClips(...args: Parameters<typeof mvProjectWithConfirmedScenes>) {
  const production = await mvProjectWithStoryboards(...args);
  const clips = production.draft.storyboards.map((shot) =>
    clipRequest(shot.id, resolveClipSetting(shot, null, VIDEO_MODELS, DEFAULT_VIDEO_MODEL)),
  );
  await production.generate(`${VIDEO_API}/generate`, { clips });
  await production.call('PATCH', production.projectPath, { current_step: 4 });
  await args[0].advanceClock(ALL_CLIPS_MS);
  return { ...production, ...(await production.read()), clips };
}
