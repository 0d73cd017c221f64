/*
 * Turns the payload of a video task into a plan that a job can carry out later without looking at
 * the request again. The schema fills in defaults, then planning picks the files that the mode
 * uses, resolves them to assets of the owner and refuses a model, a missing input or a number of
 * references that doesn't fit. The length of the result is settled before the film, because the
 * slideshow and the subtitles are both laid out over it.
 */
import { z } from 'zod';
import { isLipSyncMode, PREMIUM_MV_MODES, referenceProblem } from '@/services/mv/model/oneClickMv';
import { VIDU_ASPECT_RATIOS, type ViduMediaType, type ViduModeId } from '@/services/mv/model/vidu';
import { HttpError, type Queries } from '../../../contract';
import { field } from '../../../input';
import type { Montage } from '../../../media/clips/montage';
import { slideshow, subtitlesOf } from '../../../records/films';
import { lyricsAt } from '../../../records/songLyrics';
import { ownVideoAsset } from '../../../records/videoAssets';
import type { Owner } from '../../../requests';
import { OFFERS } from './catalogue';

/**
 * The empty default lets planning spread and map these lists without checking for undefined.
 */
const keys = z.array(field.key).max(7).default([]);

/** Checks the fields that affect the simulated result or refer to an asset, and keeps the others. */
export const taskPayload = z.looseObject({
  title: field.text(160).default(''),
  model: field.text(100).default(''),
  prompt: field.text(5000).default(''),
  duration: z.number().min(1, '时长超出范围').max(180, '时长超出范围').default(5),
  aspect_ratio: z.enum(VIDU_ASPECT_RATIOS).default('16:9'),
  premium_mv_mode: z.enum(PREMIUM_MV_MODES).default('perform'),
  add_subtitle: z.boolean().default(false),
  subtitle_color: field.text(7).default(''),
  reference_type: z.enum(['images', 'subjects']).default('images'),
  images: keys,
  lip_ref_images: keys,
  videos: keys,
  audios: keys,
  subjects: z
    .array(z.looseObject({ images: keys }))
    .max(7)
    .default([]),
  keyframes: z
    .array(z.looseObject({ image: field.key, duration: z.number().min(2).max(7) }))
    .max(9)
    .default([]),
  recommendation_types: z.array(field.key).max(4).default([]),
  count: z.int().min(1).max(10).default(5),
});

/**
 * Kept as the input of the job, which is why a retry can start from it without planning again.
 */
export interface TaskPlan {
  mode: ViduModeId;
  settings: z.infer<typeof taskPayload>;
  /**
   * The length of the result, which is not always the duration in the settings: a song or
   * keyframes take precedence.
   */
  seconds: number;
  /** The URLs of its images. */
  images?: string[];
  /** The finished film of a music video. */
  film?: Montage;
  /** The video that it works on, which stands in for the result. */
  processedUrl?: string;
  songTitle?: string;
  /** Set by `#fail` in the title or the prompt; a retry succeeds. */
  shouldFail: boolean;
}

/** The images that the mode uses: a request may carry others. */
function imagesOf(mode: ViduModeId, settings: TaskPlan['settings']): string[] {
  // The plain images come first in the joined lists, and this order carries over to the image URLs
  // of the plan and so to the order of the cuts.
  const { images } = settings;
  if (mode === 'multi_frame') return [...images, ...settings.keyframes.map(({ image }) => image)];
  if (mode === 'one_click_mv' && isLipSyncMode(settings.premium_mv_mode)) {
    return [...images, ...settings.lip_ref_images];
  }
  // The images of all subjects become one flat list, so two subjects with 2 and 3 images give 5.
  // The plain images are left out in that case.
  const bySubjects = mode === 'reference_to_video' && settings.reference_type === 'subjects';
  return bySubjects ? settings.subjects.flatMap((subject) => subject.images) : images;
}

/** Checks a task's model and assets, and determines the length of its video. */
export async function planTask(
  rows: Queries,
  owner: Owner,
  mode: ViduModeId,
  settings: TaskPlan['settings'],
): Promise<TaskPlan> {
  const { group, models, needs, takes = [] } = OFFERS[mode];
  if (models && !models.includes(settings.model)) throw new HttpError(422, '该模式不支持所选模型');

  // Ids of a type that the mode neither needs nor takes are dropped without a lookup. The results
  // keep the order of the ids.
  const own = async (type: ViduMediaType, ids: string[]) =>
    [...needs, ...takes].includes(type)
      ? Promise.all(ids.map((id) => ownVideoAsset(rows, owner, id, type)))
      : [];
  // The keys match the names used in `needs`, so the check below can look up each required input
  // directly.
  const inputs = {
    prompt: settings.prompt,
    image: await own('image', imagesOf(mode, settings)),
    video: await own('video', settings.videos),
    audio: await own('audio', settings.audios),
  };
  // Works for the prompt and the files alike, since a string and an array both have a length. An
  // empty prompt counts as missing.
  if (needs.some((input) => inputs[input].length === 0)) throw new HttpError(422, '缺少必需的素材');
  const isMv = mode === 'one_click_mv';
  const { images, lip_ref_images: faces } = settings;
  // Counts the two lists as they were sent, not as joined by `imagesOf`, because the rule depends
  // on how many images are in each.
  if (isMv && referenceProblem(settings.premium_mv_mode, images.length, faces.length)) {
    throw new HttpError(422, '参考图数量不符合当前模式');
  }

  // Only the first audio file becomes the song. In this mode it is present by now, because audio
  // is a required input.
  const song = isMv ? inputs.audio[0] : undefined;
  const keyframes = mode === 'multi_frame' ? settings.keyframes : [];
  const keyframeSeconds = keyframes.reduce((sum, frame) => sum + frame.duration, 0);
  // Zero is falsy, so an unknown song length falls through to the next source. A song of 30,000 ms
  // gives 30; without one, keyframes of 3 and 4 seconds give 7; with neither, the requested
  // duration counts.
  const seconds = (song?.duration_ms ?? 0) / 1000 || keyframeSeconds || settings.duration;
  const imageUrls = inputs.image.map(({ url }) => url);
  return {
    mode,
    settings,
    seconds,
    images: imageUrls,
    film: song && {
      ratio: settings.aspect_ratio,
      seconds,
      ...slideshow(imageUrls, seconds),
      subtitles: settings.add_subtitle
        ? subtitlesOf(await lyricsAt(rows, owner.profileId, song.url, seconds * 1000), seconds, {
            color: settings.subtitle_color,
          })
        : [],
      songUrl: song.url,
    },
    processedUrl: group === 'process' ? inputs.video[0]?.url : undefined,
    songTitle: song?.name,
    shouldFail: `${settings.title} ${settings.prompt}`.includes('#fail'),
  };
}
