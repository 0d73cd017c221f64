import { asRecord, finiteNumber, isRecord, type JsonRecord } from '@/lib/values';

/** How much of an item was made by AI, according to its metadata. */

/** "contains": made by hand from parts that AI made. */
export type AiContentKind = 'generated' | 'synthesized' | 'contains';

const word = (value: unknown): string => (typeof value === 'string' ? value.trim().toLowerCase() : '');

const modelName = (value: unknown): string => {
  const name = word(value).replaceAll('_', '-');
  return name === 'yinchao/v4.0' ? 'yinchao-v4.0' : name.slice(name.lastIndexOf('/') + 1);
};

/** Whether the provider has added an audible AI notice at the end of the file. */
export function isProviderMarkedFile(metadata: unknown): boolean {
  const record = asRecord(metadata);
  const marker = asRecord(record.file_ai_marker);
  const { provider_marked: marked } = Object.hasOwn(marker, 'provider_marked') ? marker : record;
  return marked === true || word(marked) === 'true';
}

/** The length of the provider's AI notice at the end of the audio, in seconds. */
export function aiSkipTailSecondsFromMetadata(metadata: unknown): 0 | 2 | 5 {
  const record = asRecord(metadata);
  const models = [
    record.model,
    record.music_model,
    record.provider_model,
    asRecord(record.file_ai_marker).model,
  ].map(modelName);
  if (models.includes('yinchao-v4.0')) return 2;
  const isMureka = models.some((model) => model === 'mureka-9' || model.startsWith('mureka-9-'));
  return isMureka || isProviderMarkedFile(record) ? 5 : 0;
}

/**
 * The position at which playback ends so that the notice isn't heard; undefined if the song plays to its end.
 */
export function skipTailCutoff(duration: unknown, skipSeconds: unknown): number | undefined {
  const length = finiteNumber(duration) ?? 0;
  const skip = finiteNumber(skipSeconds) ?? 0;
  return skip > 0 && length > skip ? length - skip : undefined;
}

const ATTRIBUTES: Record<string, AiContentKind> = {
  ai_generated: 'generated',
  generated: 'generated',
  ai_synthesized: 'synthesized',
  synthesized: 'synthesized',
  contains_ai: 'contains',
  contains: 'contains',
};

const GENERATING_MODULES = ['ai_music_generation', 'ai_image_generation'];
const MIXING_MODULES = ['stem_mixer', 'audio_mastering'];
const GENERATED_ASSETS = ['script_reference_image', 'character_multiview_image', 'storyboard_frame_image'];

const isSynthesis = (metadata: JsonRecord, module: string, asset: string): boolean =>
  module === 'simple_lyrics_video' ||
  /_(?:adapt|region_edit|track)$/.test(module) ||
  (module.startsWith('audio_lab_') && ['stem', 'stem_group'].includes(word(metadata.type))) ||
  asset === 'lyrics_video';

/** The kind according to the first matching field, or `fallback` if there is none. */
export function resolveAiContentKind<Fallback extends AiContentKind | undefined = undefined>(
  metadata: unknown,
  fallback?: Fallback,
): AiContentKind | Fallback {
  const unknownKind = fallback as Fallback;
  if (!isRecord(metadata) || Object.keys(metadata).length === 0) return unknownKind;

  const attribute =
    word(asRecord(metadata.ai_provenance).content_attribute) ||
    word(metadata.ai_content_kind) ||
    word(metadata.content_attribute);
  const stated = Object.hasOwn(ATTRIBUTES, attribute) ? ATTRIBUTES[attribute] : undefined;
  if (stated) return stated;

  if ((word(metadata.source_type) || word(metadata.cover_image_source_type)) === 'generated')
    return 'generated';
  const module = word(metadata.module_source) || word(metadata.mv_module);
  if (GENERATING_MODULES.includes(module)) return 'generated';
  const asset = word(metadata.mv_asset_type);
  if (isSynthesis(metadata, module, asset)) return 'synthesized';
  const role = word(metadata.effective_role_id) || word(metadata.role_id);
  if (/^(?:music_composer|image_creator)_/.test(role)) return 'generated';

  const source = resolveAiContentKind(metadata.source_song);
  if (MIXING_MODULES.includes(module)) return source ? 'contains' : unknownKind;
  if (GENERATED_ASSETS.includes(asset)) return 'generated';
  return source ? 'contains' : unknownKind;
}

/** The fields of a published work that are read here. */
export interface WorkProvenance {
  work_type?: unknown;
  source_vault_item_id?: unknown;
  metadata?: unknown;
}

/**
 * The kind of a published work. If the metadata of a work from the vault don't say, its type decides, since
 * it was made in this app.
 */
export function resolveWorkAiKind(work: WorkProvenance): AiContentKind | undefined {
  const told = resolveAiContentKind(work.metadata);
  if (told || !work.source_vault_item_id) return told;
  const type = word(work.work_type);
  if (type === 'image') return 'generated';
  if (type === 'mv') return 'synthesized';
  return type === 'music' && asRecord(work.metadata).music_library_id ? 'generated' : undefined;
}
