import { keyedStore } from '@/lib/storage/keyedStore';
import { type CoverPlacement, type DiaryEntry, isCoverDataUrl } from './model/diaryEntry';

interface DiaryCoverRecord {
  id: string;
  dataUrl: string;
  createdAt: number;
}

/** Covers are too large for local storage, so they are stored separately from their entries. */
const covers = keyedStore<DiaryCoverRecord>('vesaro-diary-cache', 'cover_images');

async function putCover(id: string, dataUrl: string): Promise<boolean> {
  try {
    await covers.put({ id, dataUrl, createdAt: Date.now() });
    return true;
  } catch (error) {
    console.warn('[diary-store] putCover failed:', error);
    return false;
  }
}

/**
 * Stores the entry's cover. If that fails, the cover is returned to be stored in the entry itself. Undefined
 * if the entry has none.
 */
export async function placeCover({ id, image }: DiaryEntry): Promise<CoverPlacement | undefined> {
  if (!isCoverDataUrl(image)) return undefined;
  return (await putCover(id, image)) ? { hasCover: true } : { hasCover: false, coverImage: image };
}

export async function getCoversMap(ids: readonly string[]): Promise<Map<string, string>> {
  if (ids.length === 0) return new Map();
  try {
    return new Map((await covers.getMany(ids)).map(({ id, dataUrl }) => [id, dataUrl]));
  } catch (error) {
    console.warn('[diary-store] getCoversMap failed:', error);
    return new Map();
  }
}

export const removeCover = (id: string): Promise<void> =>
  covers.remove(id).catch((error) => console.warn('[diary-store] removeCover failed:', error));
