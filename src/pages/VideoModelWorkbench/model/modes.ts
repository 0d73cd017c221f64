import type { JsonRecord } from '@/lib/values';
import {
  hasRequiredAssets,
  isLipSyncMode,
  ONE_CLICK_LIMITS,
  ONE_CLICK_RESOLUTION,
  PREMIUM_MV_MODES,
} from '@/services/mv/model/oneClickMv';
import { assetKeys, isViduModeId, type ViduModeId } from '@/services/mv/model/vidu';
import {
  audio,
  type Control,
  check,
  duration,
  faces,
  images,
  labelled,
  number,
  plain,
  prompt,
  ratio,
  resolution,
  select,
  soundAndQueue,
  text,
  twoWay,
  video,
} from './controls';
import { KEYFRAME_SECONDS, type ViduForm } from './form';

/**
 * Everything that is specific to a mode, for the current form. The limits of its controls also
 * correct the values.
 */
export interface ModeLayout {
  /** The first column, below the model and the title. */
  settings: Control[];
  /** The second column: files, and the fields that go with them. */
  files: Control[];
  isComplete: boolean;
  /** Adds to the common payload fields, or replaces them. */
  payload?: JsonRecord;
}

const MAX_IMAGES = 7;
const SHORT_PROMPT = 2000;
const FILM_PROMPT = 3000;
const MIN_LIP_SYNC_TEXT = 4;
const MAIN_RATIOS = ['16:9', '9:16', '1:1'];

const STORIES = ['love_story', 'workday_feels', 'monkey_king', 'pigsy', 'monk_tang', 'one_shot'] as const;
const RECOMMENDATION_TYPES = ['img2video', 'start_end2video', 'template', 'e_commerce'] as const;
const AUDIO_TYPES = labelled({
  all: 'audio_type_all',
  speech_only: 'audio_type_speech',
  sound_effect_only: 'audio_type_effect',
});
const MOTION_VERSIONS = [
  { value: 'motion_control_2.5', name: 'Motion Control 2.5' },
  { value: 'motion_control_2', name: 'Motion Control 2' },
];

const isFilled = (value: string): boolean => value.trim() !== '';
const hasImage = (holder: Pick<ViduForm, 'images'>): boolean => holder.images.length > 0;
const isKeyframeLength = (seconds: number): boolean =>
  seconds >= KEYFRAME_SECONDS.min && seconds <= KEYFRAME_SECONDS.max;
const hasVideo = (form: ViduForm): boolean => form.videos.length > 0;

const fromFrames = (
  form: ViduForm,
  label: 'start_image' | 'start_end_images',
  count: number,
): ModeLayout => ({
  settings: [
    prompt(),
    duration(),
    resolution(form),
    ...soundAndQueue(form, check('recommendedPrompt', 'recommended_prompt')),
  ],
  files: [images(label, count)],
  isComplete: form.images.length === count,
});

/** Speech comes from a text or from a recording. */
function speech(form: ViduForm, minTextLength: number, ...textControls: Control[]) {
  const byText = form.driveMode === 'text';
  const spoken = form.driveText.trim();
  const source = byText
    ? [
        text('driveText', 'drive_text', SHORT_PROMPT, { rows: 4 }),
        text('voiceId', 'voice_id', 128),
        ...textControls,
      ]
    : [audio('drive_audio')];
  return {
    controls: [
      twoWay('driveMode', 'drive_mode', labelled({ text: 'text_drive', audio: 'audio_drive' })),
      ...source,
    ],
    isComplete: byText ? spoken.length >= minTextLength : form.audios.length > 0,
    payload: {
      text: spoken,
      voice_id: form.voiceId.trim(),
      speed: form.speed,
    },
  };
}

const MODES: Record<ViduModeId, (form: ViduForm) => ModeLayout> = {
  text_to_video: (form) => ({
    settings: [prompt(), ratio(), duration(), resolution(form), ...soundAndQueue(form)],
    files: [],
    isComplete: isFilled(form.prompt),
  }),

  image_to_video: (form) => fromFrames(form, 'start_image', 1),

  start_end_to_video: (form) => fromFrames(form, 'start_end_images', 2),

  reference_to_video(form) {
    const bySubjects = form.referenceType === 'subjects';
    const hasReferences = bySubjects
      ? form.subjects.every((subject) => isFilled(subject.name) && hasImage(subject))
      : hasImage(form);
    return {
      settings: [
        twoWay(
          'referenceType',
          'reference_type',
          labelled({ images: 'reference_images', subjects: 'reference_subjects' }),
        ),
        prompt(),
        ratio(MAIN_RATIOS),
        duration(3, 16),
        resolution(form),
        ...soundAndQueue(form, select('audioType', 'audio_type_label', AUDIO_TYPES, !form.audio)),
      ],
      files: [bySubjects ? { kind: 'subjects', field: 'subjects' } : images('reference_images', MAX_IMAGES)],
      isComplete: isFilled(form.prompt) && hasReferences,
      payload: {
        reference_type: form.referenceType,
        subjects: form.subjects.map((subject) => ({
          name: subject.name.trim(),
          images: assetKeys(subject.images),
        })),
      },
    };
  },

  multi_frame: (form) => ({
    settings: [],
    files: [images('start_image'), resolution(form), { kind: 'keyframes', field: 'keyframes' }],
    isComplete:
      hasImage(form) && form.keyframes.every((frame) => hasImage(frame) && isKeyframeLength(frame.duration)),
    payload: {
      keyframes: form.keyframes.map((frame) => ({
        image: frame.images[0]?.key ?? '',
        prompt: frame.prompt.trim(),
        duration: frame.duration,
      })),
    },
  }),

  scene_template: (form) => ({
    settings: [
      text('sceneTemplate', 'scene_template', 128, { placeholder: 'scene_template_placeholder' }),
      ratio(['16:9', '9:16']),
      prompt(SHORT_PROMPT),
    ],
    files: [images('template_images', MAX_IMAGES)],
    isComplete: hasImage(form) && isFilled(form.sceneTemplate),
    payload: { template: form.sceneTemplate.trim() },
  }),

  template_story: (form) => ({
    settings: [
      select(
        'story',
        'story_template',
        STORIES.map((value) => ({ value, label: `story_${value}` })),
      ),
    ],
    files: [images('story_images', MAX_IMAGES)],
    isComplete: hasImage(form),
    payload: { story: form.story },
  }),

  one_click_mv: (form) => ({
    settings: [
      prompt(ONE_CLICK_LIMITS.prompt),
      select(
        'premiumMode',
        'premium_mv_mode',
        PREMIUM_MV_MODES.map((value) => ({ value, label: `premium_mv_${value}` })),
      ),
      text('style', 'style_label', ONE_CLICK_LIMITS.style),
      ratio(),
      select('resolution', 'resolution_label', plain(ONE_CLICK_RESOLUTION)),
      check('addSubtitle', 'add_subtitle'),
      ...(form.addSubtitle ? [text('subtitleColor', 'subtitle_color', 7)] : []),
    ],
    files: [
      images('mv_images', ONE_CLICK_LIMITS.images),
      audio('music_audio'),
      ...(isLipSyncMode(form.premiumMode) ? [faces('lip_ref_images', ONE_CLICK_LIMITS.faces)] : []),
    ],
    isComplete: hasRequiredAssets(form),
  }),

  one_click_general: (form) => ({
    settings: [prompt(FILM_PROMPT), ratio(), duration(1, 180)],
    files: [images('film_images', MAX_IMAGES)],
    isComplete: hasImage(form),
  }),

  one_click_ad: (form) => ({
    settings: [
      prompt(SHORT_PROMPT),
      ratio(MAIN_RATIOS),
      duration(8, 60),
      select('language', 'language_label', labelled({ zh: 'language_zh', en: 'language_en' })),
      check('creative', 'creative_clip'),
    ],
    files: [images('film_images', MAX_IMAGES)],
    isComplete: hasImage(form),
  }),

  trending_replicate: (form) => ({
    settings: [prompt(SHORT_PROMPT), ratio(), resolution(form), check('removeAudio', 'remove_audio')],
    files: [video('source_video'), images('replicate_images', MAX_IMAGES)],
    isComplete: hasVideo(form) && hasImage(form),
  }),

  motion_sync: (form) => ({
    settings: [],
    files: [
      images('person_image'),
      video('motion_video'),
      select('motionVersion', 'motion_version', MOTION_VERSIONS),
    ],
    isComplete: hasImage(form) && hasVideo(form),
    payload: { template: form.motionVersion },
  }),

  digital_human(form) {
    const { controls, isComplete, payload } = speech(form, 1);
    return {
      settings: [prompt(SHORT_PROMPT)],
      files: [images('person_image'), ...controls, resolution(form)],
      isComplete: hasImage(form) && isComplete,
      payload,
    };
  },

  video_extension: (form) => ({
    settings: [prompt(SHORT_PROMPT)],
    files: [video('source_video'), images('tail_image_optional'), duration(1, 7), resolution(form)],
    isComplete: hasVideo(form),
  }),

  lip_sync(form) {
    const { controls, isComplete, payload } = speech(
      form,
      MIN_LIP_SYNC_TEXT,
      number('speed', 'speed', 0.5, 2, 0.1),
    );
    return {
      settings: [],
      files: [video('source_video'), images('face_image_optional'), ...controls],
      isComplete: hasVideo(form) && isComplete,
      payload,
    };
  },

  upscale: (form) => ({
    settings: [],
    files: [
      video('source_video'),
      select('upscaleResolution', 'target_resolution', plain('1080p', '2K', '4K', '8K')),
    ],
    isComplete: hasVideo(form),
    payload: { upscale_resolution: form.upscaleResolution },
  }),

  video_replacement: (form) => ({
    settings: [text('replacedObject', 'replacement_object', 100), prompt(SHORT_PROMPT)],
    files: [video('source_video'), images('replacement_image'), number('startFrom', 'start_from', 0, 10)],
    isComplete: hasVideo(form) && hasImage(form) && isFilled(form.replacedObject),
    payload: { object: form.replacedObject.trim(), start_from: form.startFrom },
  }),

  prompt_recommendation: (form) => ({
    settings: [],
    files: [
      images('source_image'),
      {
        kind: 'checks',
        field: 'recommendationTypes',
        label: 'recommendation_type',
        options: RECOMMENDATION_TYPES.map((value) => ({ value, label: `recommend_${value}` })),
      },
      number('recommendationCount', 'recommendation_count', 1, 10),
      select('recommendationResolution', 'resolution_label', plain('360p', '720p')),
    ],
    isComplete: hasImage(form) && form.recommendationTypes.length > 0,
    payload: {
      recommendation_types: form.recommendationTypes,
      count: form.recommendationCount,
      recommendation_resolution: form.recommendationResolution,
    },
  }),
};

const UNKNOWN_MODE: ModeLayout = { settings: [], files: [], isComplete: true };

export const layoutOf = (form: ViduForm): ModeLayout =>
  isViduModeId(form.mode) ? MODES[form.mode](form) : UNKNOWN_MODE;
