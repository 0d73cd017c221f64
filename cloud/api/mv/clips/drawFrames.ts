import type { ImageQueue } from '../../../../src/services/media/model/imageQueues';
import type { MvStoryboard } from '../../../../src/services/mv/model/generation/storyboard';
import type { JobKind } from '../../../contract';
import { loopOf } from '../../../media/clips/catalogue';
import { imageUrl } from '../../../media/urls';
import { type DraftRef, readDraft } from '../../../records/mv/drafts';
import { updateStoryboard } from '../../../records/mv/storyboards';
import { changePoints } from '../../../records/points';

export interface FramesInput {
  ref: DraftRef;
  storyboardId: string;
  model: ImageQueue;
  /** Asked for with `#fail` in a shot's text; a retry succeeds. */
  shouldFail: boolean;
}

const hasLastFrame = (shot: MvStoryboard): boolean => shot.generation_mode === 'first_last_frame';

export const frameCountOf = (shot: MvStoryboard): number => (hasLastFrame(shot) ? 2 : 1);

export const withoutFrames = (shot: MvStoryboard, status: 'pending' | 'failed') => ({
  image_status: status,
  image_url: '',
  image_error: status === 'failed' ? '分镜图生成失败' : '',
  last_frame_status: hasLastFrame(shot) ? status : 'not_required',
  last_frame_url: '',
  last_frame_asset: null,
  last_frame_generation_input: null,
});

/** Draws a storyboard's first frame, and its last one where the mode needs it. */
export const drawFrames: JobKind<FramesInput, MvStoryboard> = {
  seconds: 4,
  async finish(rows, { id, user_id, points, input: { ref, storyboardId, model, shouldFail } }) {
    if (shouldFail) {
      // A failed job would leave nothing behind, and the page has to find the failure in the draft.
      await changePoints(rows, user_id, Number(points));
      return updateStoryboard(rows, ref, storyboardId, (shot) => withoutFrames(shot, 'failed'));
    }
    const { aspectRatio, scenePlan } = await readDraft(rows, ref);
    return updateStoryboard(rows, ref, storyboardId, (shot) => {
      const place = scenePlan?.locations.find(({ states }) =>
        states.some(({ state_id }) => state_id === shot.scene_state_id),
      );
      // The frames take the subject and the colours of the loop that the shot's clips will be cut from.
      const loop = loopOf(`${place?.location_id ?? 'shot'}-${shot.sequence}`);
      const frameUrl = (frame: string) => imageUrl(`${loop}-${id}-${frame}`, aspectRatio);
      const drawnFrom = (prompt: string) => ({ ...shot.image_generation_input, prompt });
      return {
        image_status: 'ready',
        image_url: frameUrl('first'),
        image_error: '',
        image_model: model,
        image_generation_input: drawnFrom(shot.first_frame_description),
        ...(hasLastFrame(shot) && {
          last_frame_status: 'ready',
          last_frame_url: frameUrl('last'),
          last_frame_generation_input: drawnFrom(shot.last_frame_description),
        }),
      };
    });
  },
};
