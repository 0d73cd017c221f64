import type { TFunction } from 'i18next';
import { asList, asRecord, asText, finiteNumber, isRecord, type JsonRecord } from '@/lib/values';
import {
  aspectValue,
  DEVELOP_ASPECT_RATIOS,
  type ImageAspect,
  type ImageBatchRequest,
  type ImageBatchSummary,
} from '@/services/media/model/imageBatch';

/** The failure of a run that a reload cut off before the service had answered. */
export const INTERRUPTED = 'interrupted';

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
}

/** What the images are made for. Only the cover studio has one. */
export interface ImageTarget {
  type?: string;
  id?: string;
}

export const targetKey = ({ type = '', id = '' }: ImageTarget): string => `${type}:${id}`;

/** One batch, from the press of the button to its results. */
export interface ImageRun extends ImageResultSet {
  aspect: ImageAspect;
  imageModel: string;
  hasReferences: boolean;
  /** The results lie over the form. */
  open: boolean;
  pending: boolean;
  /** What was asked for, until the submission is answered; null where it is too large to be kept. */
  request: ImageBatchRequest | null;
  /** Known from the submission's answer until the batch has ended. */
  batchId: string;
  /** A code of `imageFailureText`, else empty. */
  failure: string;
  /** Images that couldn't be made although others could. */
  missingCount: number;
}

export const emptyRun = (requestedCount = 1): ImageRun => ({
  items: [],
  requestedCount,
  meta: '',
  degraded: '',
  aspect: '1:1',
  imageModel: '',
  hasReferences: false,
  open: false,
  pending: false,
  request: null,
  batchId: '',
  failure: '',
  missingCount: 0,
});

const META_SEPARATOR = '  ·  ';

export function buildResultSet(
  summary: ImageBatchSummary,
  { aspect, imageModel, hasReferences, requestedCount }: ImageRun,
  t: TFunction<'developImage'>,
): ImageResultSet {
  const items = summary.image_urls.map((url, index) => ({
    url,
    itemId: summary.vault_item_ids[index] ?? '',
    saved: false,
    aspectRatio: aspectValue(aspect),
    sequenceNo: summary.sequence_nos[index] || index + 1,
  }));
  const meta = [
    aspect,
    imageModel,
    t('result_count', { n: items.length }),
    hasReferences && t('result_with_ref'),
  ];
  return {
    items,
    requestedCount: summary.requested_count || requestedCount,
    meta: meta.filter(Boolean).join(META_SEPARATOR),
    degraded: summary.degraded ? t('msg_degraded') : '',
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
  if (!isRunning) return [...items].sort((a, b) => (a.sequenceNo ?? 0) - (b.sequenceNo ?? 0));
  const isNumbered = items.some((item) => Number.isInteger(item.sequenceNo));
  return Array.from(
    { length: Math.max(requestedCount, items.length) },
    (_, slot) => (isNumbered ? items.find((item) => item.sequenceNo === slot + 1) : items[slot]) ?? null,
  );
}

function parseRun(stored: JsonRecord): ImageRun {
  const batchId = asText(stored.batchId);
  const request = isRecord(stored.request) ? (stored.request as unknown as ImageBatchRequest) : null;
  const wasCutOff = stored.pending === true && !batchId && !request;
  return {
    items: asList(stored.items).map((entry) => {
      const item = asRecord(entry);
      return {
        url: asText(item.url),
        itemId: asText(item.itemId),
        saved: item.saved === true,
        aspectRatio: finiteNumber(item.aspectRatio) || 1,
        sequenceNo: finiteNumber(item.sequenceNo) ?? undefined,
        permanentUrl: asText(item.permanentUrl) || undefined,
      };
    }),
    requestedCount: finiteNumber(stored.requestedCount) ?? 1,
    meta: asText(stored.meta),
    degraded: asText(stored.degraded),
    aspect: DEVELOP_ASPECT_RATIOS.find((aspect) => aspect === stored.aspect) ?? '1:1',
    imageModel: asText(stored.imageModel),
    hasReferences: stored.hasReferences === true,
    open: stored.open === true,
    pending: false,
    request,
    batchId,
    failure: wasCutOff ? INTERRUPTED : asText(stored.failure),
    missingCount: finiteNumber(stored.missingCount) ?? 0,
  };
}

/** The runs of an earlier page load. A batch that is still being made is followed by its id. */
export const parseRuns = (stored: unknown): Record<string, ImageRun> =>
  Object.fromEntries(Object.entries(asRecord(stored)).map(([key, run]) => [key, parseRun(asRecord(run))]));
