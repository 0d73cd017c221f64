import { MAX_CHARACTER_IMAGES, type MvCharacterImage } from '../generation/characterImage';
import {
  hasReadyImage,
  IMAGE_LOCATION_FIELDS,
  imageSourceScore,
  type MvGeneratedImage,
  type MvImageStatus,
} from '../generation/generatedImage';
import { MAX_SCRIPTS, type MvScript } from '../generation/script';
import type { MvStoryboard } from '../generation/storyboard';

/*
 * The page and the server receive results at different times. Each merge keeps the order and the texts of the
 * first list, and the finished images of both. `mediaHost` is the app's own media host, whose images are
 * permanent.
 */

const LOCATION_FIELDS = [...IMAGE_LOCATION_FIELDS, 'vault_item_id'] as const;
const PROVENANCE_FIELDS = ['image_model', 'image_trace_id'] as const;
const CHARACTER_PROMPT_FIELDS = [
  'prompt',
  'style_notes',
  'prompt_role_id',
  'prompt_model',
  'prompt_source',
] as const;
const LAST_FRAME_FIELDS = [
  'last_frame_url',
  'last_frame_asset',
  'last_frame_thumb_url',
  'last_frame_thumb_key',
  'last_frame_vault_item_id',
  'last_frame_generation_input',
] as const;

/** These fields from the preferred record, or from the fallback where they are empty. */
function firstFilled<Item>(preferred: Item, fallback: Item, fields: readonly (keyof Item)[]): Partial<Item> {
  const filled = fields
    .map((field) => [field, preferred[field] || fallback[field]])
    .filter(([, value]) => value);
  return Object.fromEntries(filled);
}

function mergedStatus(first: MvGeneratedImage, second: MvGeneratedImage): MvImageStatus {
  if (hasReadyImage(first) || hasReadyImage(second)) return 'ready';
  return first.image_status === 'pending' && second.image_status === 'failed' ? 'failed' : first.image_status;
}

/** `first` with the image of either record. If both have one, `preferSecond` decides which is used. */
function mergeImage<Item extends MvGeneratedImage>(first: Item, second: Item, preferSecond: boolean): Item {
  const status = mergedStatus(first, second);
  const [source, fallback] = preferSecond ? [second, first] : [first, second];
  return {
    ...first,
    ...firstFilled(source, fallback, LOCATION_FIELDS),
    ...firstFilled(first, second, PROVENANCE_FIELDS),
    image_status: status,
    image_error: status === 'ready' ? '' : first.image_error || second.image_error,
  };
}

function mergeMostPermanentImage<Item extends MvGeneratedImage>(
  first: Item,
  second: Item,
  mediaHost: string,
): Item {
  return mergeImage(first, second, imageSourceScore(second, mediaHost) > imageSourceScore(first, mediaHost));
}

const mergedErrorCode = <Item extends MvScript | MvStoryboard>(first: Item, second: Item): string =>
  mergedStatus(first, second) === 'ready' ? '' : first.image_error_code || second.image_error_code;

function mergeById<Item extends { id: string }>(
  first: Item[],
  second: Item[],
  mergePair: (first: Item, second: Item) => Item,
  finish: (merged: Item[]) => Item[],
): Item[] {
  if (first.length === 0) return second;
  if (second.length === 0) return first;
  const counterparts = new Map(second.map((item) => [item.id, item]));
  const merged = first.map((item) => {
    const counterpart = counterparts.get(item.id);
    return counterpart ? mergePair(item, counterpart) : item;
  });
  for (const item of second) {
    if (!merged.some(({ id }) => id === item.id)) merged.push(item);
  }
  return finish(merged);
}

export function mergeScripts(first: MvScript[], second: MvScript[], mediaHost: string): MvScript[] {
  const mergePair = (a: MvScript, b: MvScript): MvScript => ({
    ...mergeMostPermanentImage(a, b, mediaHost),
    ...firstFilled(a, b, ['image_prompt']),
    image_error_code: mergedErrorCode(a, b),
  });
  return mergeById(first, second, mergePair, (merged) => merged.slice(0, MAX_SCRIPTS));
}

export function mergeCharacterImages(
  first: MvCharacterImage[],
  second: MvCharacterImage[],
  mediaHost: string,
): MvCharacterImage[] {
  const mergePair = (a: MvCharacterImage, b: MvCharacterImage): MvCharacterImage => ({
    ...mergeMostPermanentImage(a, b, mediaHost),
    ...firstFilled(a, b, CHARACTER_PROMPT_FIELDS),
  });
  return mergeById(first, second, mergePair, (merged) => merged.slice(0, MAX_CHARACTER_IMAGES));
}

function mergeStoryboard(a: MvStoryboard, b: MvStoryboard): MvStoryboard {
  const hasLastFrame = a.last_frame_status === 'ready';
  return {
    ...b,
    ...mergeImage(a, b, false),
    ...firstFilled(a, b, ['image_generation_input', ...LAST_FRAME_FIELDS]),
    image_error_code: mergedErrorCode(a, b),
    last_frame_status: b.last_frame_status === 'ready' ? 'ready' : a.last_frame_status,
    last_frame_error: hasLastFrame ? '' : a.last_frame_error || b.last_frame_error,
    last_frame_error_code: hasLastFrame ? '' : a.last_frame_error_code || b.last_frame_error_code,
  };
}

export const mergeStoryboards = (first: MvStoryboard[], second: MvStoryboard[]): MvStoryboard[] =>
  mergeById(first, second, mergeStoryboard, (merged) => merged.sort((a, b) => a.sequence - b.sequence));
