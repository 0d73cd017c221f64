/*
 * Produces the result of a planned task once its job is due: either a list of suggested prompts or
 * the URL of a video. A planned failure is thrown before anything is written. Prompts are returned
 * directly, whereas a video is also recorded in the user's vault, in the same set of rows that
 * stores a film.
 */
import type { ViduTask } from '@/services/mv/model/vidu';
import { HttpError, type JobKind } from '../../../contract';
import { seedOf } from '../../../media/painting/vocabulary';
import { clipPosterUrl, clipUrl } from '../../../media/urls';
import { addFilm } from '../../../records/films';
import { addVaultMv } from '../../../records/vaultMvs';
import type { TaskPlan } from './planTask';

export type TaskOutput = Pick<ViduTask, 'output_url' | 'result'>;

const CAMERA_MOVES = [
  '镜头缓缓推近主体',
  '镜头环绕主体半周',
  '镜头从低处升起',
  '镜头平稳地向右横移',
  '镜头慢慢拉远，露出全景',
  '手持镜头轻轻跟随',
  '镜头自上而下俯冲',
  '焦点从前景移到远处',
  '固定机位，时间加速流逝',
  '慢动作特写',
];
const MOODS = [
  '晨光穿过薄雾',
  '微风带起细小的光尘',
  '霓虹倒映在雨后的地面',
  '暮色把轮廓染成金色',
  '星光在背景中缓慢流动',
  '柔和的棚灯勾出质感',
  '云影掠过画面',
];

const recommendedPrompts = ({ recommendation_types: types, count }: TaskPlan['settings'], start: number) =>
  types.flatMap((type, typeIndex) =>
    Array.from({ length: count }, (_, index) => {
      // Each type continues where the previous one stopped: with a count of 5, the second type
      // begins at start + 5. Ten moves and seven moods share no factor, so a pair recurs only
      // after 70 turns, more than the 40 prompts that the payload allows.
      const turn = start + typeIndex * count + index;
      return {
        type,
        content: `${CAMERA_MOVES[turn % CAMERA_MOVES.length]}，${MOODS[turn % MOODS.length]}。`,
      };
    }),
  );

/** A video also goes into the vault, as MV material. */
export const renderTask: JobKind<TaskPlan, TaskOutput> = {
  seconds: 12,
  async finish(rows, { id, user_id, due_at, input }) {
    const { mode, settings, seconds } = input;
    if (input.shouldFail) throw new HttpError(502, '视频生成失败');
    if (mode === 'prompt_recommendation') {
      // The first four characters of the job's id, read as hexadecimal, choose where the lists
      // start, so "00ff" starts at 255. The same job therefore suggests the same prompts.
      return { result: { prompts: recommendedPrompts(settings, Number.parseInt(id.slice(0, 4), 16)) } };
    }

    const seed = seedOf(settings.prompt, id);
    // Divides the length evenly: four images over 20 seconds get 5 seconds each. Without images
    // there are no cuts, which also avoids a division by zero.
    const cuts = input.images?.length
      ? input.images.map((image): [string, number] => [image, seconds / input.images!.length])
      : undefined;
    // The order matters: a processed video is passed on as it is, and a film is stored only if
    // there is none.
    const videoUrl =
      input.processedUrl ??
      (input.film
        ? await addFilm(rows, user_id, input.film)
        : clipUrl(seed, seconds, settings.aspect_ratio, cuts));
    const mv = {
      category: 'mv_materials' as const,
      title: settings.title || input.songTitle || 'VIDU 视频',
      videoUrl,
      posterUrl: input.processedUrl ? undefined : clipPosterUrl(seed, settings.aspect_ratio, cuts),
      metadata: {
        mv_asset_type: 'vidu_generated_video',
        // The size and length of an uploaded video aren't known here.
        ...(!input.processedUrl && { aspect_ratio: settings.aspect_ratio, duration_seconds: seconds }),
        video_model: settings.model,
        video_prompt: settings.prompt,
        source_audio_title: input.songTitle,
      },
    };
    await addVaultMv(rows, user_id, mv, due_at.getTime());
    return { output_url: videoUrl };
  },
};
