/** In bits per second: a full recording stays near 540 kB. */
export const VOICE_BITRATE = 24_000;

/** A diary memo or a voice memo, as the memo store reads and writes it. */
export interface DiaryEntry {
  /** Also the id of the server row. Old app versions used the creation time in epoch milliseconds. */
  id: string;
  /** The display date of old app versions. */
  date?: string;
  createdAt?: string;
  updatedAt?: string;
  /** A `date` that could not be read as a time. */
  legacyDate?: string;
  legacyDateUnresolved?: boolean;
  title?: string;
  text?: string;
  /** The cover as a data URL, or empty. */
  image?: string;
  /** Absent means diary. */
  kind?: 'diary' | 'voice';
  audioUrl?: string;
  audioAssetId?: string;
  durationMs?: number;
  mimeType?: string;
  /** The recording's key in the voice cache. */
  storageKey?: string;
  /** True while the entry exists only on this device. */
  pendingSync?: boolean;
  /** The text was edited, and the server doesn't have the edit yet. */
  textUnsent?: boolean;
  /**
   * While the text is unsent: the server's text that it was typed over, and those that were sent since without a known
   * answer. Missing if the edit was made before the device's texts were first compared with the server's.
   */
  serverTexts?: string[];
  /** The text that an unfinished edit is typed over; null if that isn't known. */
  editBase?: string | null;
  /** What another device has written was added to the text, and the user doesn't know yet. */
  isTextJoined?: boolean;
  /** The memo stays only because it was edited here. */
  isDeletedElsewhere?: boolean;
  /** Its cover and its recording haven't been read from the server yet. */
  isPartial?: boolean;
}

/** Some fields of the entry with this id. */
export type DiaryEntryPatch = Partial<DiaryEntry> & Pick<DiaryEntry, 'id'>;

export interface CoverPlacement {
  /** The cover is in the cover store under the entry's id. */
  hasCover: boolean;
  /** The cover itself, when the cover store could not take it. */
  coverImage?: string;
}

export type StoredDiaryEntry = Omit<DiaryEntry, 'image'> & CoverPlacement;

export const isCoverDataUrl = (image: unknown): image is string =>
  typeof image === 'string' && image.startsWith('data:image/');

/** Copies only the known fields, so that no large value gets into local storage. */
export function toStoredEntry(entry: DiaryEntry, cover: Partial<CoverPlacement> = {}): StoredDiaryEntry {
  return {
    id: entry.id,
    date: entry.date,
    createdAt: entry.createdAt,
    updatedAt: entry.updatedAt,
    legacyDate: entry.legacyDate,
    legacyDateUnresolved: entry.legacyDateUnresolved,
    title: entry.title,
    text: entry.text,
    kind: entry.kind,
    audioUrl: entry.audioUrl,
    audioAssetId: entry.audioAssetId,
    durationMs: entry.durationMs,
    mimeType: entry.mimeType,
    storageKey: entry.storageKey,
    pendingSync: entry.pendingSync,
    textUnsent: entry.textUnsent,
    serverTexts: entry.serverTexts,
    editBase: entry.editBase,
    isTextJoined: entry.isTextJoined,
    isDeletedElsewhere: entry.isDeletedElsewhere,
    isPartial: entry.isPartial,
    hasCover: cover.hasCover ?? false,
    coverImage: cover.coverImage,
  };
}

export function toDiaryEntry(
  { hasCover: _, coverImage, ...entry }: StoredDiaryEntry,
  cover = '',
): DiaryEntry {
  return { ...entry, image: cover || coverImage || '' };
}

/** Numeric ids between 2001-09-09 and 2100-01-01 are creation times. */
const EARLIEST_ID_TIME_MS = 1_000_000_000_000;
const LATEST_ID_TIME_MS = 4_102_444_800_000;

/** Derives the creation time of an old entry; returns the same record when there is nothing to add. */
export function withCreationTime(entry: StoredDiaryEntry): StoredDiaryEntry {
  if (entry.createdAt || entry.legacyDateUnresolved) return entry;
  const idTime = Number(entry.id);
  if (idTime >= EARLIEST_ID_TIME_MS && idTime <= LATEST_ID_TIME_MS) {
    return { ...entry, createdAt: new Date(idTime).toISOString() };
  }
  if (typeof entry.date !== 'string' || !entry.date.trim()) return entry;
  const time = Date.parse(entry.date);
  return Number.isNaN(time)
    ? { ...entry, legacyDate: entry.date, legacyDateUnresolved: true }
    : { ...entry, createdAt: new Date(time).toISOString() };
}

const timeKey = ({ createdAt, legacyDate, date }: DiaryEntry): number =>
  Date.parse(createdAt || legacyDate || date || '') || 0;

/** Entries without a readable time come last. */
export const newestFirst = (entries: readonly DiaryEntry[]): DiaryEntry[] =>
  [...entries].sort((a, b) => timeKey(b) - timeKey(a));
