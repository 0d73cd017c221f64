/*
 * Holds the form of a one-click video, the rules for its reference assets and the conversion into
 * a request. hasRequiredAssets builds on referenceProblem, and both it and the payload depend on
 * isLipSyncMode. The payload function checks nothing itself, so the assets have to be checked
 * before it is called.
 */
import { assetKeys, type ViduAsset } from './vidu';

export const PREMIUM_MV_MODES = ['sing', 'sing_perform', 'perform', 'dance'] as const;
export type PremiumMvMode = (typeof PREMIUM_MV_MODES)[number];

export const ONE_CLICK_LIMITS = { images: 6, faces: 2, audios: 1, title: 160, style: 5000, prompt: 3000 };
export const ONE_CLICK_RESOLUTION = '720p';

export interface OneClickMvForm {
  premiumMode: PremiumMvMode;
  title: string;
  style: string;
  prompt: string;
  aspectRatio: string;
  addSubtitle: boolean;
  subtitleColor: string;
  images: ViduAsset[];
  faces: ViduAsset[];
  audios: ViduAsset[];
}

/**
 * The asset arrays are shared by shallow copies of this object, so replace them instead of pushing
 * into them.
 */
export const DEFAULT_ONE_CLICK_FORM: OneClickMvForm = {
  premiumMode: 'perform',
  title: '',
  style: '',
  prompt: '',
  aspectRatio: '16:9',
  addSubtitle: false,
  subtitleColor: '#FFFFFF',
  images: [],
  faces: [],
  audios: [],
};

export const isLipSyncMode = (mode: PremiumMvMode): boolean => mode === 'sing' || mode === 'sing_perform';

/** Why the references aren't sufficient for this mode, or null. */
export function referenceProblem(mode: PremiumMvMode, imageCount: number, faceCount: number) {
  const hasAllImages = imageCount === ONE_CLICK_LIMITS.images;
  // Without lip sync, faces don't matter and exactly six images are needed.
  if (!isLipSyncMode(mode)) return hasAllImages ? null : 'need_six_refs';
  if (faceCount === 0) return 'need_face_ref';
  // With a face present, 'sing' accepts zero or six images; three give 'need_zero_or_six_refs'.
  return hasAllImages || imageCount === 0 ? null : 'need_zero_or_six_refs';
}

export const hasRequiredAssets = ({ premiumMode, images, faces, audios }: OneClickMvForm): boolean =>
  audios.length === 1 && !referenceProblem(premiumMode, images.length, faces.length);

/**
 * Faces left over from a lip-sync mode are dropped here when the mode has since changed to
 * 'perform' or 'dance'.
 */
export const oneClickMvPayload = (form: OneClickMvForm) => ({
  title: form.title.trim(),
  premium_mv_mode: form.premiumMode,
  style: form.style.trim(),
  prompt: form.prompt.trim(),
  aspect_ratio: form.aspectRatio,
  resolution: ONE_CLICK_RESOLUTION,
  add_subtitle: form.addSubtitle,
  subtitle_color: form.subtitleColor,
  images: assetKeys(form.images),
  lip_ref_images: isLipSyncMode(form.premiumMode) ? assetKeys(form.faces) : [],
  audios: assetKeys(form.audios.slice(0, 1)),
});
