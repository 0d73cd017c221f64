import { asList, asRecord, asText, finiteNumber, type JsonRecord } from '@/lib/values';

/**
 * A song, a stem or a stem group of the vault. Each tool writes other metadata, so they are read leniently.
 */
export interface MusicVaultItem {
  id: string;
  title: string;
  created_at: string;
  updated_at?: string;
  metadata: JsonRecord;
}

export interface StemEntry {
  /** The id of the stem's own vault item. */
  item_id: string;
  stem: string;
  title: string;
  audio_url: string;
}

export const UNTITLED_SONG = 'VESARO Music';

/** The audio lab's placeholder in style fields for which it has no value. */
const AUDIO_LAB_PLACEHOLDER = 'audio-lab';

const text = (value: unknown): string => (typeof value === 'number' ? String(value) : asText(value).trim());

export function normalizeMusicVaultItem(row: JsonRecord): MusicVaultItem {
  return {
    id: text(row.id),
    title: asText(row.title),
    created_at: asText(row.created_at),
    updated_at: asText(row.updated_at) || undefined,
    metadata: asRecord(row.metadata),
  };
}

/** If a derived item doesn't have the field, the value of its source song is used. */
export function readMetaText(metadata: JsonRecord, key: string): string {
  const own = text(metadata[key]);
  return own && own.toLowerCase() !== AUDIO_LAB_PLACEHOLDER ? own : text(asRecord(metadata.source_song)[key]);
}

export function readMetaList(metadata: JsonRecord, key: string): string[] {
  const own = asList(metadata[key]);
  return (own.length > 0 ? own : asList(asRecord(metadata.source_song)[key])).map(text);
}

export const isAudioLabItem = (metadata: JsonRecord): boolean =>
  ['audio_lab', 'audio_lab_mvsep'].includes(text(metadata.module_source)) ||
  text(metadata.processor) === 'ffmpeg-rubberband' ||
  Boolean(text(metadata.mvsep_hash) || text(metadata.mvsep_model));

export const musicGenre = (metadata: JsonRecord): string =>
  readMetaText(metadata, 'genre') ||
  (isAudioLabItem(metadata) ? AUDIO_LAB_PLACEHOLDER : text(metadata.genre));

export const musicCoverImage = (metadata: JsonRecord): string | undefined =>
  readMetaText(metadata, 'cover_image') || undefined;

export const musicCoverThumbnail = (metadata: JsonRecord): string | undefined =>
  readMetaText(metadata, 'cover_thumbnail') || undefined;

export const musicLyrics = (metadata: JsonRecord): string | undefined =>
  readMetaText(metadata, 'lyrics') || readMetaText(metadata, 'lyrics_text') || undefined;

export const isSavedMusic = (metadata: JsonRecord): boolean => metadata.status === 'saved';

export const musicAudioUrl = (metadata: JsonRecord): string =>
  asText(isSavedMusic(metadata) ? metadata.audio_url : metadata.temp_url);

export const musicDurationMs = (metadata: JsonRecord): number => finiteNumber(metadata.duration_ms) ?? 0;

export const isStemGroupItem = (metadata: JsonRecord): boolean => metadata.type === 'stem_group';

/** One stem of a separated song. A mix or master of stems also has a stem group, but counts as a song. */
export function isStemTrackItem(metadata: JsonRecord): boolean {
  if (metadata.type === 'stem') return true;
  if (isStemGroupItem(metadata) || !text(metadata.group_id) || !text(metadata.stem)) return false;
  const source = text(metadata.module_source);
  if (source) return source === 'audio_lab_mvsep';
  return !metadata.mastering && !Array.isArray(metadata.mix_tracks);
}

export const stemsOf = ({ metadata }: MusicVaultItem): StemEntry[] =>
  asList(metadata.stems)
    .map(asRecord)
    .map((entry) => ({
      item_id: text(entry.item_id),
      stem: text(entry.stem),
      title: text(entry.title),
      audio_url: text(entry.audio_url),
    }));

export const stemGroupTitle = ({ title, metadata }: MusicVaultItem): string =>
  text(asRecord(metadata.source_song).title) || text(metadata.source_title) || title.trim() || '分轨组合';

export const stemTrackTitle = ({ title, stem }: StemEntry, groupTitle: string): string =>
  title || (stem ? `${groupTitle}-${stem}` : groupTitle);

/** The same separation may have been imported more than once. */
export function stemGroupDedupeKey({ id, metadata }: MusicVaultItem): string {
  const hash = text(metadata.mvsep_hash);
  return hash ? `mvsep:${hash}:${text(metadata.origin_source_url)}` : `id:${id}`;
}
