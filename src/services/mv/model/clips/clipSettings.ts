/*
 * Reads stored clip settings and fits them to the video models on offer. Stored values pass
 * through one reader, which the normalizers follow with a completeness check. The resolver then
 * combines a partial choice with the shot's needs: it picks a pool of models, a model from it, and
 * a mode, resolution and length which that model allows. A choice that the shot's materials rule
 * out is carried along as wanted_model, so that a later call can return to it.
 */
import { entriesOf, oneOf, optionalTrimmedText, roundedNumber, toTrimmedString } from '../fields';
import { GENERATION_MODES, normalizeAudioPolicy } from '../plans/productionOptions';
import { anyCaseIfMissing, recordOf } from '../schema';
import {
  type ClipStoryboard,
  closestDuration,
  compatibleClipDurations,
  referenceAudioMs,
  requiredClipSeconds,
} from './clipDurations';
import {
  allowedClipResolutions,
  availableVideoModes,
  DEFAULT_CLIP_RESOLUTION,
  defaultClipResolution,
  defaultVideoMode,
  isVideoModelCompatible,
} from './compatibility';
import { type MvVideoModel, supportsNativeAudio } from './videoModel';

const readSetting = recordOf({
  model: toTrimmedString,
  mode: oneOf(GENERATION_MODES, 'auto'),
  resolution: toTrimmedString,
  duration_seconds: anyCaseIfMissing(roundedNumber),
  audio_policy: normalizeAudioPolicy,
  /** The user's choice, while the shot's materials need another model. */
  wanted_model: optionalTrimmedText,
});

/** How the clip of one storyboard is to be rendered. */
export type MvClipSetting = ReturnType<typeof readSetting>;

export function normalizeClipSetting(value: unknown): MvClipSetting | null {
  const setting = readSetting(value);
  // A setting without a model, a resolution or a positive length counts as missing, so a resolved
  // setting whose length is 0 is not read back.
  return setting.model && setting.resolution && setting.duration_seconds > 0 ? setting : null;
}

/** By storyboard id. */
export function normalizeClipSettings(value: unknown): Record<string, MvClipSetting> {
  return Object.fromEntries(
    entriesOf(value).flatMap(([storyboardId, stored]) => {
      const setting = normalizeClipSetting(stored);
      return storyboardId && setting ? [[storyboardId, setting]] : [];
    }),
  );
}

/** Choosing a model ends the wait for an earlier choice. */
export const withSettingChange = (
  { wanted_model, ...setting }: Partial<MvClipSetting>,
  change: Partial<MvClipSetting>,
): Partial<MvClipSetting> => ({ ...setting, ...(!change.model && { wanted_model }), ...change });

/**
 * The best matching models. If no model is compatible, it returns incompatible ones, so that the card can
 * show the reason.
 */
function modelPool(models: readonly MvVideoModel[], shot: ClipStoryboard, needsNativeAudio: boolean) {
  // Only an explicit false excludes a model; one that doesn't state the field counts as
  // configured.
  const configured = models.filter((model) => model.configured !== false);
  const compatible = configured.filter(
    (model) => isVideoModelCompatible(model, shot) && (!needsNativeAudio || supportsNativeAudio(model)),
  );
  return [compatible, configured].find((pool) => pool.length > 0) ?? models;
}

/** A complete setting that changes the current choice only where the models require it. */
export function resolveClipSetting(
  shot: ClipStoryboard,
  current: Partial<MvClipSetting> | null | undefined,
  models: readonly MvVideoModel[],
  defaultModelId: string,
): MvClipSetting {
  // The awaited model is split off here, so that it reaches the result only if it has to wait
  // again.
  const { wanted_model: awaited, ...chosen } = readSetting(current);
  // An awaited model goes before the chosen one, which is merely its substitute. Without a stored
  // length the shot's own length is used.
  const wanted: MvClipSetting = {
    ...chosen,
    model: awaited || chosen.model || defaultModelId,
    duration_seconds: chosen.duration_seconds || requiredClipSeconds(shot),
  };
  // Sound effects without music have to come from the model itself, hence the demand for native
  // audio.
  const pool = modelPool(models, shot, wanted.audio_policy === 'sfx_only');
  const model =
    pool.find(({ id }) => id === wanted.model) ??
    pool.find(({ id }) => id === chosen.model) ??
    pool.find(({ id }) => id === defaultModelId) ??
    pool[0];
  // This happens only when the model list is empty; the choice is then kept unchecked.
  if (!model) return { ...wanted, resolution: wanted.resolution || DEFAULT_CLIP_RESOLUTION };

  // The mode planned for the shot outranks the stored one.
  const wantedMode = shot.generation_mode ?? wanted.mode;
  const resolutions = allowedClipResolutions(model, shot);
  const durations = compatibleClipDurations(model, shot);
  // The clip should also cover its driving audio. With lengths of 5 and 10, a wish for 7 seconds
  // gives 10; audio of 30 seconds exceeds both, so the closest one, 10, is taken. Without any
  // compatible length the result is 0.
  const seconds = Math.max(wanted.duration_seconds, Math.ceil(referenceAudioMs(shot) / 1000));
  return {
    model: model.id,
    mode: oneOf(availableVideoModes(model, shot), defaultVideoMode(model, shot))(wantedMode),
    resolution: resolutions.includes(wanted.resolution)
      ? wanted.resolution
      : defaultClipResolution(resolutions),
    duration_seconds:
      durations.find((duration) => duration >= seconds) ?? closestDuration(durations, seconds),
    audio_policy: wanted.audio_policy,
    ...(model.id !== wanted.model && { wanted_model: wanted.model }),
  };
}
