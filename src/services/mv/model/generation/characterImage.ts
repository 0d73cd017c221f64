/*
 * Reads stored character images and picks which of them to use or show. The list is laid out lead
 * by lead, with a fixed number of variants for each, so an image that lacks its own numbers or id
 * gets them from its stored position. The two pickers work on images that were read this way and
 * rely on their status and lead number.
 */
import { clamp } from '@/lib/numbers';
import { asList } from '@/lib/values';
import { optionalText, toFiniteNumber, toNumber, toText } from '../fields';
import { aliased, anyCase, each, optional, recordOf, textOr } from '../schema';
import { imageFields } from './generatedImage';

/** The number of images that are generated for each lead character. */
export const CHARACTER_VARIANT_COUNT = 3;
export const MAX_CHARACTER_IMAGES = 24;

/**
 * The text "2" counts as 2; anything else, such as 3, becomes 1.
 */
export const normalizeOneOrTwo = (value: unknown): 1 | 2 => (toNumber(value) === 2 ? 2 : 1);

/**
 * With three variants for each lead, index 4 is lead 2, variant 2.
 */
const characterAt = (index: number): number => Math.floor(index / CHARACTER_VARIANT_COUNT) + 1;
const variantAt = (index: number): number => (index % CHARACTER_VARIANT_COUNT) + 1;

export const normalizeCharacterImage = recordOf({
  id: (value, index) => toText(value) || `character_image_${characterAt(index)}_v${variantAt(index)}`,
  title: (value, index) => toText(value) || `主角${characterAt(index)}候选版本${variantAt(index)}`,
  character_index: anyCase((value, index) => normalizeOneOrTwo(value || characterAt(index))),
  variant_index: anyCase((value, index) =>
    clamp(toFiniteNumber(value) || variantAt(index), 1, CHARACTER_VARIANT_COUNT),
  ),
  prompt: aliased('image_prompt', toText),
  style_notes: anyCase(toText),
  aspect_ratio: anyCase(textOr(() => '16:9')),
  ...imageFields,
  // An unknown value gives undefined, not a default.
  source_type: (value, _index, image) =>
    (['generated', 'uploaded'] as const).find((type) => type === value || type === image.sourceType),
  source_image_id: anyCase(optionalText),
  ...each(toText, ['prompt_role_id', 'prompt_model', 'prompt_source']),
  identity_profile: optional(
    recordOf(
      each(
        (value) => value,
        ['stable_features', 'wardrobe_state', 'signature_accessories', 'forbidden_drift'],
      ),
    ),
  ),
});

export type MvCharacterImage = ReturnType<typeof normalizeCharacterImage>;

/**
 * Images without a prompt are dropped last, so the others keep the defaults of their stored
 * positions.
 */
export const normalizeCharacterImages = (value: unknown): MvCharacterImage[] =>
  asList(value)
    .slice(0, MAX_CHARACTER_IMAGES)
    .map(normalizeCharacterImage)
    .filter((image) => image.prompt);

/** The first known id for each lead character, in the order of the leads. */
export function onePerCharacterIndex(ids: readonly string[], images: readonly MvCharacterImage[]): string[] {
  // Ids without a matching image drop out here.
  const chosen = ids.flatMap((id) => images.find((image) => image.id === id) ?? []);
  // A lead without a chosen image leaves no gap, so a place in the result does not tell which lead
  // it belongs to.
  return [1, 2].flatMap((lead) => chosen.find((image) => image.character_index === lead)?.id ?? []);
}

/** Until the user chooses a variant, a card prefers a finished one to one that is still being generated. */
export function pickShownVariantIndex(
  images: readonly MvCharacterImage[],
  requestedIndex: number,
  loadedIds: Readonly<Record<string, unknown>>,
  isPinned: boolean,
): number {
  // With no images the index is 0, which then points at nothing.
  const index = clamp(requestedIndex, 0, Math.max(0, images.length - 1));
  // A ready status is not enough: the image must also have loaded.
  const visible = images.map((image) => image.image_status === 'ready' && Boolean(loadedIds[image.id]));
  return isPinned || visible[index] || !visible.includes(true) ? index : visible.indexOf(true);
}
