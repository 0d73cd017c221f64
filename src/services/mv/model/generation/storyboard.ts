/*
 * Reads the shots of a storyboard and fills their gaps from the other fields of the same shot.
 * Most fields are read one by one, while the shot's own time span is read as a whole from the raw
 * record and added afterwards. When a frame has no stored generation input, one can be built from
 * the finished shot, whose descriptions have by then received their own fallbacks.
 */
import { twoDigits } from '@/lib/numbers';
import { asList, asRecord, type JsonRecord } from '@/lib/values';
import { nonNegativeInt, oneOf, optionalText, toStringList, toText } from '../fields';
import { clipInputFields, normalizeProductionMode, normalizeUnitLevel } from '../plans/productionOptions';
import { anyCase, each, optional, recordOf, sequenceNumber, textOr } from '../schema';
import {
  type MvFrameGenerationInput,
  type MvFrameReference,
  normalizeFrameGenerationInput,
} from './frameGenerationInput';
import { imageFields } from './generatedImage';
import {
  normalizeFrameAsset,
  normalizeReferenceImageAssets,
  normalizeReferenceMediaAssets,
} from './referenceAssets';
import { innerTimingFields, readStoryboardSpan } from './storyboardTiming';
import { parseVaultReference } from './vaultReference';

const MAX_TAGS = 6;

/** Older storyboards have no frame descriptions, so these are composed from the shot's other texts. */
const joined = (shot: JsonRecord, fields: string[]): string =>
  fields
    .map((field) => toText(shot[field]))
    .filter(Boolean)
    .join('；');

/**
 * Where a reader takes a third argument, it gets the raw stored shot, so fallbacks do not depend
 * on the order of the fields.
 */
const readFields = recordOf({
  id: textOr((position) => `shot_${twoDigits(position)}`),
  sequence: sequenceNumber,
  ...each(toText, [
    'title',
    'scene',
    'characters',
    'action',
    'expression',
    'camera',
    'composition',
    'transition',
  ]),
  ...each(anyCase(toText), ['inner_activity', 'lighting_color', 'audio_sync', 'final_text']),
  // A shot with only the scene "Pier" and the camera "Pan" gets "Pier；Pan".
  first_frame_description: (value, _index, shot) =>
    toText(value) || joined(shot, ['scene', 'characters', 'camera', 'composition', 'lighting_color']),
  // The final text is the last resort, used only if the action, camera and transition are all
  // empty.
  middle_shot_description: (value, _index, shot) =>
    toText(value) ||
    joined(shot, ['action', 'camera', 'transition']) ||
    toText(shot.final_text || shot.finalText),
  last_frame_description: (value, _index, shot) =>
    toText(value) || joined(shot, ['action', 'composition', 'lighting_color', 'transition']),
  tags: (value) => toStringList(value).slice(0, MAX_TAGS),

  ...imageFields,
  ...each(toText, ['image_error_code', 'image_prompt', 'image_role_id']),
  image_generation_input: normalizeFrameGenerationInput,

  ...each(optionalText, [
    'last_frame_url',
    'last_frame_thumb_url',
    'last_frame_thumb_key',
    'last_frame_vault_item_id',
    'last_frame_model',
    'last_frame_trace_id',
  ]),
  last_frame_asset: normalizeFrameAsset,
  last_frame_generation_input: normalizeFrameGenerationInput,
  // A known stored status wins. An unknown one such as "done" is replaced by "ready" or
  // "not_required", depending on whether there is a URL; a last frame is optional, so a missing
  // one is not "pending".
  last_frame_status: (value, _index, shot) =>
    oneOf(
      ['not_required', 'pending', 'ready', 'failed'],
      shot.last_frame_url ? 'ready' : 'not_required',
    )(value),
  ...each(toText, ['last_frame_error', 'last_frame_error_code']),

  reference_image_urls: toStringList,
  reference_image_assets: normalizeReferenceImageAssets,
  reference_audio_assets: (value) => normalizeReferenceMediaAssets(value, 'audio'),
  reference_video_assets: (value) => normalizeReferenceMediaAssets(value, 'video'),

  // A stored "multi_shot" is final. For any other value the production mode decides, so shots that
  // keep the structure only there are still read correctly.
  shot_structure: (value, _index, shot) =>
    value === 'multi_shot' ? value : normalizeProductionMode(shot.production_mode).shot_structure,
  production_mode: optional(normalizeProductionMode),
  ...clipInputFields,
  ...innerTimingFields,
  // A stored 0 counts as missing, and the subshots themselves are counted.
  subshot_count: (value, _index, shot) => nonNegativeInt(value || asList(shot.subshots).length),
  cut_confidence: normalizeUnitLevel,
  ...each(toStringList, ['sync_actions', 'reason_codes', 'material_requirements']),

  ...each(toText, ['storyboard_role_id', 'storyboard_model', 'segment_id', 'mode_reason']),
  ...each(optionalText, ['parent_segment_id', 'production_unit_id']),
  ...each(toText, ['scene_state_id', 'scene_asset_version_id', 'scene_image_url']),
});

/** One shot of the MV. Its image fields hold the first frame. */
export interface MvStoryboard extends ReturnType<typeof readFields>, ReturnType<typeof readStoryboardSpan> {}

/**
 * The span is spread last, so its values replace fields of the same name. The index matters only
 * for defaults: a third shot without an id becomes "shot_03".
 */
export const normalizeStoryboard = (value: unknown, index = 0): MvStoryboard => ({
  ...readFields(value, index),
  ...readStoryboardSpan(asRecord(value)),
});

/**
 * There is no upper limit on shots. Those without a title or final text are dropped after the
 * defaults are set, so the rest keep ids that match their stored positions.
 */
export const normalizeStoryboards = (value: unknown): MvStoryboard[] =>
  asList(value)
    .map(normalizeStoryboard)
    .filter((storyboard) => storyboard.title && storyboard.final_text);

/** The server lists the leads first and the scene last. */
function referenceRole(index: number, count: number): MvFrameReference['role'] {
  // The last place is checked first, so a single reference is the scene, and two are the first
  // lead and the scene.
  if (index === count - 1) return 'scene';
  return index === 1 ? 'protagonist_2' : 'protagonist_1';
}

/** For a frame whose own generation input was not stored. */
export function fallbackFrameGenerationInput(
  storyboard: MvStoryboard,
  frame: 'first' | 'last',
): MvFrameGenerationInput {
  // The stored prompt comes closest to what was really sent; the descriptions only approximate it.
  const firstFramePrompt =
    storyboard.image_prompt || storyboard.first_frame_description || storyboard.final_text;
  // This input is not checked again: the prompt may be empty, as for a last frame without a
  // description, and so may the list of references.
  return {
    prompt: frame === 'last' ? storyboard.last_frame_description : firstFramePrompt,
    reference_images: storyboard.reference_image_urls.map((url, index, urls) => {
      // "vault:uploaded:7" gives the source "uploaded" with the id "7". A plain URL names no
      // source, so it counts as generated and gets no id.
      const vault = parseVaultReference(url);
      return {
        role: referenceRole(index, urls.length),
        url,
        source_type: vault?.sourceType ?? 'generated',
        ...(vault && { source_id: vault.imageId }),
        description: '',
      };
    }),
  };
}
