import { asRecord, asText, finiteNumber, isRecord } from '@/lib/values';
import { aspectValue, type ImageAspect, type ImageBatchSummary } from '@/services/media/model/imageBatch';

export interface ImageResultItem {
  url: string;
  /** Its temporary vault item; without one the image cannot be saved. */
  itemId: string;
  saved: boolean;
  aspectRatio: number;
  /** Its place in the batch, from 1. */
  sequenceNo?: number;
  permanentUrl?: string;
}

/** What a page shows of one batch. */
export interface ImageResultSet {
  items: ImageResultItem[];
  requestedCount: number;
  meta: string;
  /** The notice that the server changed provider on the way, else empty. */
  degraded: string;
  preferredDomain?: string | null;
}

/** What the images are made for. Only the cover studio has one. */
export interface ImageTarget {
  type?: string;
  id?: string;
}

export const isSameTarget = (a: ImageTarget, b: ImageTarget): boolean => a.type === b.type && a.id === b.id;

/** A page's results as they are kept in session storage. */
export interface ImageResultMirror extends ImageTarget, Omit<ImageResultSet, 'preferredDomain'> {
  open: boolean;
  error: string;
  /** A wait was running when this was written. */
  pending: boolean;
}

export const emptyResultSet = (requestedCount: number): ImageResultSet => ({
  items: [],
  requestedCount,
  meta: '',
  degraded: '',
});

export interface ResultSetInput {
  aspect: ImageAspect;
  n: number;
  imageModel: string;
  resultCountText(count: number): string;
  /** Ends the meta line where references were sent. */
  referencesText?: string;
  degradedText: string;
}

const META_SEPARATOR = '  ·  ';

export function buildResultSet(summary: ImageBatchSummary, input: ResultSetInput): ImageResultSet {
  const items = summary.image_urls.map((url, index) => ({
    url,
    itemId: summary.vault_item_ids[index] ?? '',
    saved: false,
    aspectRatio: aspectValue(input.aspect),
    sequenceNo: summary.sequence_nos[index] || index + 1,
  }));
  const meta = [input.aspect, input.imageModel, input.resultCountText(items.length), input.referencesText];
  return {
    items,
    requestedCount: summary.requested_count || input.n,
    meta: meta.filter(Boolean).join(META_SEPARATOR),
    degraded: summary.degraded ? input.degradedText : '',
  };
}

export const resultKey = (item: ImageResultItem): string => item.itemId || item.url;

/** Sets with the same fingerprint look the same. */
export const resultSetFingerprint = ({ degraded, items }: ImageResultSet): string =>
  `${degraded}|${items.map((item) => `${item.sequenceNo ?? 0}:${resultKey(item)}`).join(',')}`;

/** Lets a save that was made while the batch runs survive the later sets. */
export const mergeSavedResults = (previous: ImageResultItem[], next: ImageResultItem[]): ImageResultItem[] =>
  next.map((item) => {
    const known = item.itemId ? previous.find(({ itemId }) => itemId === item.itemId) : undefined;
    return known ? { ...item, url: known.url, saved: known.saved, permanentUrl: known.permanentUrl } : item;
  });

/** The cells of the grid; null is an image that is still awaited. The gaps close when the batch has ended. */
export function resultSlots(
  { items, requestedCount }: ImageResultSet,
  isRunning: boolean,
): (ImageResultItem | null)[] {
  if (!isRunning) return items;
  const isNumbered = items.some((item) => Number.isInteger(item.sequenceNo));
  return Array.from(
    { length: Math.max(requestedCount, items.length) },
    (_, slot) => (isNumbered ? items.find((item) => item.sequenceNo === slot + 1) : items[slot]) ?? null,
  );
}

/** Null for anything but a mirror that has something to show. */
export function parseResultMirror(stored: unknown): ImageResultMirror | null {
  if (!isRecord(stored) || !Array.isArray(stored.items)) return null;
  const mirror: ImageResultMirror = {
    type: asText(stored.type) || undefined,
    id: asText(stored.id) || undefined,
    items: stored.items.map(asRecord).map((item) => ({
      url: asText(item.url),
      itemId: asText(item.itemId),
      saved: item.saved === true,
      aspectRatio: finiteNumber(item.aspectRatio) || 1,
      sequenceNo: finiteNumber(item.sequenceNo) ?? undefined,
      permanentUrl: asText(item.permanentUrl) || undefined,
    })),
    requestedCount: finiteNumber(stored.requestedCount) ?? 1,
    meta: asText(stored.meta),
    degraded: asText(stored.degraded),
    open: stored.open === true,
    error: asText(stored.error),
    pending: stored.pending === true,
  };
  return isWorthKeeping(mirror) ? mirror : null;
}

export const isWorthKeeping = ({ items, open, pending, error }: ImageResultMirror): boolean =>
  items.length > 0 || open || pending || error !== '';
