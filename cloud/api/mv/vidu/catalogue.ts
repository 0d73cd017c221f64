/*
 * Describes each video mode in one table and derives from it what a request must contain, what a
 * task costs and what clients are told. Planning checks a task's model and files against the
 * mode's entry, and the task routes look up the price key by mode. The capabilities are built from
 * the same table once, when the module loads, so a mode added there reaches the checks and the
 * capabilities reply together.
 */
import {
  VIDU_ASPECT_RATIOS,
  type ViduCapabilities,
  type ViduGroup,
  type ViduMediaType,
  type ViduModeId,
} from '@/services/mv/model/vidu';
import type { ActionKey } from '../../../records/prices';

const Q2 = ['viduq2-pro', 'viduq2-turbo'];
const Q3 = ['viduq3-pro', 'viduq3-turbo'];

interface Offer {
  group: ViduGroup;
  /**
   * Left out for a mode without a choice of model: planning then accepts whatever name the request
   * carries, and the capabilities show an empty list.
   */
  models?: string[];
  /** The inputs that the provider requires. */
  needs: ('prompt' | ViduMediaType)[];
  /** The files that it takes besides. Any others in a request are ignored. */
  takes?: ViduMediaType[];
}

/** In the order of display. */
export const OFFERS: Record<ViduModeId, Offer> = {
  text_to_video: { group: 'generate', models: Q3, needs: ['prompt'] },
  image_to_video: { group: 'generate', models: [...Q3, 'viduq3-pro-fast', ...Q2], needs: ['image'] },
  start_end_to_video: { group: 'generate', models: [...Q3, ...Q2], needs: ['image'] },
  reference_to_video: {
    group: 'generate',
    models: ['viduq3', 'viduq3-turbo', 'viduq3-mix'],
    needs: ['prompt', 'image'],
  },
  multi_frame: { group: 'generate', models: Q2, needs: ['image'] },
  one_click_mv: { group: 'solution', needs: ['image', 'audio'] },
  one_click_general: { group: 'solution', needs: ['image'] },
  one_click_ad: { group: 'solution', needs: ['image'] },
  trending_replicate: { group: 'solution', needs: ['video', 'image'] },
  scene_template: { group: 'special', needs: ['image'] },
  template_story: { group: 'special', needs: ['image'] },
  motion_sync: { group: 'special', needs: ['image', 'video'] },
  digital_human: { group: 'special', models: Q2, needs: ['image'], takes: ['audio'] },
  video_extension: { group: 'process', models: Q2, needs: ['video'], takes: ['image'] },
  lip_sync: { group: 'process', needs: ['video'], takes: ['image', 'audio'] },
  upscale: { group: 'process', needs: ['video'] },
  video_replacement: { group: 'process', needs: ['video', 'image'] },
  prompt_recommendation: { group: 'assist', needs: ['image'] },
};

/**
 * Apart from the prompt mode, only the solution group has its own price. The generate, special and
 * process groups share one, so upscale costs the same as text_to_video.
 */
export function priceKeyOf(mode: ViduModeId): ActionKey {
  if (mode === 'prompt_recommendation') return 'mv.vidu.prompts';
  return OFFERS[mode].group === 'solution' ? 'mv.vidu.film' : 'mv.vidu.video';
}

/**
 * The label list at the end is separate from the table: viduq3-drama appears there as unavailable,
 * and no mode above offers it.
 */
export const CAPABILITIES: ViduCapabilities = {
  configured: true,
  max_concurrency: 5,
  modes: Object.entries(OFFERS).map(([id, { group, models = [] }]) => ({
    id,
    group,
    models,
    result_kind: id === 'prompt_recommendation' ? 'prompt' : 'video',
  })),
  q3_models: [
    { id: 'viduq3-pro', label: 'Vidu Q3 Pro', available: true },
    { id: 'viduq3-turbo', label: 'Vidu Q3 Turbo', available: true },
    { id: 'viduq3-drama', label: 'Vidu Q3 Drama', available: false },
  ],
  aspect_ratios: VIDU_ASPECT_RATIOS,
  queue_pricing: {},
};
