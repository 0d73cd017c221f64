import { clamp } from '@/lib/numbers';
import type { JsonRecord } from '@/lib/values';
import { oneClickMvPayload } from '@/services/mv/model/oneClickMv';
import { assetKeys, type ViduCapabilities } from '@/services/mv/model/vidu';
import { type Control, DEFAULT_DURATION } from './controls';
import { newForm, type ViduForm } from './form';
import { allowsOffPeak, resolutionsOf } from './models';
import { layoutOf } from './modes';

const FALLBACK_RATIO = '16:9';
const FALLBACK_RESOLUTION = '720p';

function controlsOf(form: ViduForm): Control[] {
  const { settings, files } = layoutOf(form);
  return [...settings, ...files];
}

const controlOf = (form: ViduForm, field: Control['field']): Control | undefined =>
  controlsOf(form).find((control) => control.field === field);

export function offeredRatios(form: ViduForm, capabilities: ViduCapabilities): string[] {
  const control = controlOf(form, 'aspectRatio');
  const only = control?.kind === 'ratio' ? control.only : undefined;
  return capabilities.aspect_ratios.filter((ratio) => !only || only.includes(ratio));
}

function fitToMode(form: ViduForm, capabilities: ViduCapabilities): ViduForm {
  const models = capabilities.modes.find(({ id }) => id === form.mode)?.models ?? [];
  const duration = controlOf(form, 'duration');
  const { min, max } = duration?.kind === 'number' ? duration : DEFAULT_DURATION;
  return {
    ...form,
    model: models.includes(form.model) ? form.model : (models[0] ?? ''),
    duration: clamp(form.duration, min, max),
    aspectRatio: offeredRatios(form, capabilities).includes(form.aspectRatio)
      ? form.aspectRatio
      : FALLBACK_RATIO,
    error: '',
  };
}

/** The mix model takes no subjects. */
function withSubjectModel(form: ViduForm): ViduForm {
  const usesSubjects = form.mode === 'reference_to_video' && form.referenceType === 'subjects';
  return usesSubjects && form.model === 'viduq3-mix' ? { ...form, model: 'viduq3' } : form;
}

/**
 * Applies a change and corrects values that no longer fit. A number isn't corrected while it is being typed.
 */
export function applyChange(
  before: ViduForm,
  patch: Partial<ViduForm>,
  capabilities: ViduCapabilities,
): ViduForm {
  const changed = withSubjectModel({ ...before, ...patch });
  const needsFit = (['mode', 'model', 'aspectRatio'] as const).some(
    (field) => changed[field] !== before[field],
  );
  const form = needsFit ? withSubjectModel(fitToMode(changed, capabilities)) : changed;

  const keepsResolution = form.mode !== 'one_click_mv' && resolutionsOf(form.model).includes(form.resolution);
  const imageSlot = controlOf(form, 'images');
  return {
    ...form,
    resolution: keepsResolution ? form.resolution : FALLBACK_RESOLUTION,
    offPeak: form.offPeak && allowsOffPeak(form),
    images: imageSlot?.kind === 'assets' ? form.images.slice(0, imageSlot.max) : form.images,
  };
}

/** Without what only other modes show: nobody can see or remove it there, but it would change the result. */
function shownForm(form: ViduForm): ViduForm {
  const shown = controlsOf(form).map(({ field }) => [field, form[field]]);
  const { mode, model, title } = form;
  return { ...newForm(), mode, model, title, ...Object.fromEntries(shown) };
}

export function buildViduPayload(wholeForm: ViduForm): JsonRecord {
  const form = shownForm(wholeForm);
  if (form.mode === 'one_click_mv') return oneClickMvPayload(form);
  return {
    title: form.title.trim(),
    model: form.model,
    prompt: form.prompt.trim(),
    duration: form.duration,
    resolution: form.resolution,
    aspect_ratio: form.aspectRatio,
    audio: form.audio,
    audio_type: form.audioType,
    is_rec: form.recommendedPrompt,
    off_peak: form.offPeak,
    images: assetKeys(form.images),
    videos: assetKeys(form.videos),
    audios: assetKeys(form.audios),
    language: form.language,
    creative: form.creative,
    remove_audio: form.removeAudio,
    ...layoutOf(form).payload,
  };
}
