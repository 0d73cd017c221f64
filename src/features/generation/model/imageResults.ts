import type { TFunction } from 'i18next';
import { asList, asRecord, asText, finiteNumber, isRecord, type JsonRecord } from '@/lib/values';
import {
  aspectValue,
  DEVELOP_ASPECT_RATIOS,
  type ImageAspect,
  type ImageBatchRequest,
  type ImageBatchSummary,
} from '@/services/media/model/imageBatch';

/** The failure of a run that was interrupted by a reload before the service had answered. */
export const INTERRUPTED = 'interrupted';

/** The failure of a run whose images were deleted before the user returned. */
export const EXPIRED = 'expired';

/** The service deletes unsaved images after a day. */
const RESULTS_LIFETIME_MS = 24 * 60 * 60_000;

export interface ImageResultItem {
  url: string;
  /** The id of its temporary vault item; without one the image can't be saved. */
  itemId: string;
  saved: boolean;
  aspectRatio: number;
  /** Its position in the batch, starting at 1. */
  sequenceNo?: number;
  permanentUrl?: string;
}

/** The results of one batch, as a page shows them. */
export interface ImageResultSet {
  items: ImageResultItem[];
  requestedCount: number;
  meta: string;
  /** The notice that the server has switched to another provider; empty if it hasn't. */
  degraded: string;
}

/** The item for which the images are made. Only the cover studio has one. */
export interface ImageTarget {
  type?: string;
  id?: string;
}

export const targetKey = ({ type = '', id = '' }: ImageTarget): string => `${type}:${id}`;

/** One batch, from its request to its results. */
export interface ImageRun extends ImageResultSet {
  startedAt: number;
  aspect: ImageAspect;
  imageModel: string;
  hasReferences: boolean;
  /** Whether the results are shown over the form. */
  open: boolean;
  pending: boolean;
  /** The request, until the submission is answered; null if it is too large to be stored. */
  request: ImageBatchRequest | null;
  /** Set from the submission's answer until the batch has ended. */
  batchId: string;
  /** A code for `imageFailureText`; empty if nothing failed. */
  failure: string;
  /** The number of images that the batch has failed to make. Their points are returned. */
  missingCount: number;
}

export const emptyRun = (requestedCount = 1): ImageRun => ({
  startedAt: 0,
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

/** Sets with the same fingerprint look the same, so they needn't be rendered again. */
export const resultSetFingerprint = ({ degraded, items }: ImageResultSet): string =>
  `${degraded}|${items.map((item) => `${item.sequenceNo ?? 0}:${resultKey(item)}`).join(',')}`;

/** Keeps the saved state of images that were saved while the batch was still running. */
export const mergeSavedResults = (previous: ImageResultItem[], next: ImageResultItem[]): ImageResultItem[] =>
  next.map((item) => {
    const known = item.itemId ? previous.find(({ itemId }) => itemId === item.itemId) : undefined;
    return known ? { ...item, url: known.url, saved: known.saved, permanentUrl: known.permanentUrl } : item;
  });

/** The cells of the grid; null is a pending image. The gaps close when the batch has ended. */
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
    startedAt: finiteNumber(stored.startedAt) ?? 0,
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

export const haveImagesExpired = (startedAt: number): boolean => Date.now() - startedAt > RESULTS_LIFETIME_MS;

/** Images that weren't saved stay, so that the user hears what became of them. */
const isOutdated = ({ pending, batchId, startedAt, items }: JsonRecord): boolean =>
  !pending &&
  !batchId &&
  haveImagesExpired(finiteNumber(startedAt) ?? 0) &&
  asList(items).every((item) => asRecord(item).saved === true);

/** The runs of an earlier page load. A batch that is still running can be continued by its id. */
export const parseRuns = (stored: unknown): Record<string, ImageRun> =>
  Object.fromEntries(
    Object.entries(asRecord(stored))
      .map(([key, run]) => [key, asRecord(run)] as const)
      .filter(([, run]) => !isOutdated(run))
      .map(([key, run]) => [key, parseRun(run)]),
  );
