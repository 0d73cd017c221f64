import { HttpError, type JobKind } from '../../../contract';
import { clipPosterUrl, clipSprite, clipUrl } from '../../../media/urls';
import { addVaultMv } from '../../../records/vaultMvs';

export interface ClipJobInput {
  seed: string;
  /** The URLs of its first frame and, where the shot has one, its last. */
  frames: string[];
  title: string;
  prompt: string;
  songTitle: string;
  model: string;
  seconds: number;
  ratio: string;
  points: number;
  /** Set by `#fail` in a shot's texts; a retry succeeds. */
  shouldFail: boolean;
}

/** The clip is small enough to serve as its own preview. A copy goes into the vault. */
export const renderClip: JobKind<ClipJobInput, object> = {
  seconds: 8,
  async finish(rows, { user_id, due_at, input }) {
    if (input.shouldFail) throw new HttpError(502, '视频生成失败');
    const { seed, frames, seconds, ratio } = input;
    const cuts = frames.map((frame): [string, number] => [frame, seconds / frames.length]);
    const videoUrl = clipUrl(seed, seconds, ratio, cuts);
    const sprite = clipSprite(seed, seconds, ratio, cuts);
    const metadata = {
      mv_asset_type: 'storyboard_video_clip',
      mv_module: 'mv_video',
      aspect_ratio: ratio,
      duration_seconds: seconds,
      video_model: input.model,
      video_prompt: input.prompt,
      source_audio_title: input.songTitle,
    };
    const item = await addVaultMv(
      rows,
      user_id,
      {
        category: 'mv_materials',
        title: input.title,
        videoUrl,
        posterUrl: clipPosterUrl(seed, ratio, cuts),
        metadata,
      },
      due_at.getTime(),
    );
    return {
      output_url: videoUrl,
      vault_item_id: item.id,
      preview_url: videoUrl,
      preview_status: 'passthrough',
      preview_sprite_url: sprite.url,
      preview_metadata: { version: 1, preview: { duration_ms: seconds * 1000 }, sprite: sprite.layout },
    };
  },
};
