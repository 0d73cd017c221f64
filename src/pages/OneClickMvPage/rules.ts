/*
 * Decides what the one-click form may offer, when it may be sent and what is sent. `isComplete`
 * and `payloadOf` judge the colour by the same `isHexColor`, so a complete form keeps its typed
 * colour, and a malformed one is replaced by the default.
 */
import {
  DEFAULT_ONE_CLICK_FORM,
  hasRequiredAssets,
  type OneClickMvForm,
  oneClickMvPayload,
} from '@/services/mv/model/oneClickMv';

export const ONE_CLICK_ASPECT_RATIOS = ['1:1', '16:9', '9:16', '4:3', '3:4'];

/** The lists of the form that hold assets. */
export type AssetTarget = 'images' | 'faces' | 'audios';

export function offeredRatios(serverRatios: readonly string[]): string[] {
  const shared = serverRatios.filter((ratio) => ONE_CLICK_ASPECT_RATIOS.includes(ratio));
  // With nothing in common, the constant array itself is returned, so callers must not sort or
  // change the result.
  return shared.length > 0 ? shared : ONE_CLICK_ASPECT_RATIOS;
}

export const isHexColor = (color: string): boolean => /^#[0-9A-Fa-f]{6}$/.test(color);

export const isComplete = (form: OneClickMvForm): boolean =>
  hasRequiredAssets(form) && (!form.addSubtitle || isHexColor(form.subtitleColor));

export function effectiveSubtitleColor({ addSubtitle, subtitleColor }: OneClickMvForm): string {
  return addSubtitle && isHexColor(subtitleColor) ? subtitleColor : DEFAULT_ONE_CLICK_FORM.subtitleColor;
}

export const payloadOf = (form: OneClickMvForm) =>
  oneClickMvPayload({ ...form, subtitleColor: effectiveSubtitleColor(form) });
