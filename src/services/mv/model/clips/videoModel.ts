import { GENERATION_MODES, type MvGenerationMode } from '../plans/productionOptions';

/** A model of the video generation service, used as the service sends it. */
export interface MvVideoModel {
  id: string;
  label?: string;
  provider?: string;
  /** False when the provider is not set up. */
  configured?: boolean;
  /** If empty, the modes are derived from the flags. */
  video_modes?: string[];
  capabilities: string[];
  supports_last_frame?: boolean;
  supports_reference_images?: boolean;
  max_mv_reference_images?: number | null;
  max_reference_images?: number | null;
  supports_lip_sync?: boolean;
  supports_music_beat_sync?: boolean;
  supports_reference_videos?: boolean;
  supports_native_audio?: boolean;
  /** In seconds. */
  durations: number[];
  resolutions: string[];
  points_per_second_by_resolution?: Record<string, number>;
}

const isGenerationMode = (mode: string): mode is MvGenerationMode =>
  GENERATION_MODES.includes(mode as MvGenerationMode);

export function supportedVideoModes(model: MvVideoModel | null | undefined): MvGenerationMode[] {
  if (!model) return [];
  if (model.video_modes?.length) return model.video_modes.filter(isGenerationMode);
  const supports = {
    first_frame: true,
    first_last_frame: model.supports_last_frame || model.capabilities.includes('last_frame'),
    reference_image: model.supports_reference_images || model.capabilities.includes('reference_image'),
  };
  return GENERATION_MODES.filter((mode) => supports[mode]);
}

export const supportsNativeAudio = (model: MvVideoModel): boolean =>
  model.supports_native_audio === true || model.capabilities.includes('native_audio');

export const referenceImageLimit = (model: MvVideoModel): number =>
  model.max_mv_reference_images ??
  model.max_reference_images ??
  (model.supports_reference_images ? Number.POSITIVE_INFINITY : 0);
