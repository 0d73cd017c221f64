/*
 * Reads the prompt and reference images that were stored for a generated frame, dropping
 * references that lead to no image.
 */
import { oneOf, optionalTrimmedText, toTrimmedString } from '../fields';
import { listOf, recordOf } from '../schema';

const readReference = recordOf({
  role: oneOf(['protagonist_2', 'scene'], 'protagonist_1'),
  url: toTrimmedString,
  source_type: oneOf(['uploaded'], 'generated'),
  source_id: optionalTrimmedText,
  description: toTrimmedString,
});

const readInput = recordOf({
  prompt: toTrimmedString,
  reference_images: listOf(readReference, (reference) => reference.url || reference.source_id),
});

export type MvFrameReference = ReturnType<typeof readReference>;
/** The input from which a storyboard's first or last frame was generated. */
export type MvFrameGenerationInput = ReturnType<typeof readInput>;

/**
 * Without a prompt or any usable reference the result is undefined, so that a caller can tell
 * "nothing stored" from a real input and build a substitute.
 */
export function normalizeFrameGenerationInput(value: unknown): MvFrameGenerationInput | undefined {
  const input = readInput(value);
  return input.prompt || input.reference_images.length > 0 ? input : undefined;
}
