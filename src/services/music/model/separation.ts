/*
 * Reads the models and stem files of the separation service from untyped replies, and decides
 * which model is used and whether separation is offered. `pickSeparationModel` expects the list
 * that `usableSeparationModels` has filtered.
 */
import { asList, asRecord, asText, finiteNumber } from '@/lib/values';
import { isCapabilityAvailable, type MusicCapabilitySnapshot } from './capabilities';

export const DEFAULT_SEPARATION_MODEL = 'bs_roformer';
const UNUSABLE_TYPES = [26, 30];

export interface SeparationModel {
  key: string;
  sep_type: number | null;
}

export interface SeparationFile {
  index: number;
  /** The stem's audio at the separation service, and its identity in the import calls. */
  url: string;
  stem: string;
  display_name: string;
}

/**
 * A model without a type is usable; only a missing key or a listed type rules it out.
 */
const isUsableSeparationModel = ({ key, sep_type }: SeparationModel): boolean =>
  key !== '' && !UNUSABLE_TYPES.some((type) => type === sep_type);

/**
 * The type is converted before the filter, so "26" as a string is ruled out like the number.
 */
export const usableSeparationModels = (value: unknown): SeparationModel[] =>
  asList(value)
    .map(asRecord)
    .map((model) => ({ key: asText(model.key), sep_type: finiteNumber(model.sep_type) }))
    .filter(isUsableSeparationModel);

export function pickSeparationModel(usableModels: SeparationModel[], currentKey: string): string {
  const keys = usableModels.map(({ key }) => key);
  // The current choice wins while it is still usable, then the default, then the first model.
  const preferred = [currentKey, DEFAULT_SEPARATION_MODEL].find((key) => keys.includes(key));
  // With an empty list, the result is the default key, although no model has it.
  return preferred ?? keys[0] ?? DEFAULT_SEPARATION_MODEL;
}

/**
 * A file without an index gets its position in the reply; a reported 0 is kept. Files without a
 * URL aren't filtered out, but have an empty one.
 */
export const normalizeSeparationFiles = (value: unknown): SeparationFile[] =>
  asList(value)
    .map(asRecord)
    .map((file, index) => ({
      index: finiteNumber(file.index) ?? index,
      url: asText(file.url),
      stem: asText(file.stem),
      display_name: asText(file.display_name),
    }));

/** Any status but these and "done" means that the job is still running. */
export const hasSeparationFailed = (status: string): boolean => status === 'failed' || status === 'not_found';

/**
 * Either of the two capabilities is enough.
 */
export const canSeparate = (capabilities: MusicCapabilitySnapshot): boolean =>
  isCapabilityAvailable(capabilities, 'audio_stems') ||
  isCapabilityAvailable(capabilities, 'audio_stem_separation');
