/*
 * Reads a work's counters from records that name the same count in different ways, and formats
 * them as short texts.
 */
import { finiteNumber, type JsonRecord } from '@/lib/values';

const COUNT_KEYS = {
  like: ['like_count', 'likes_count'],
  collect: ['collect_count', 'collection_count', 'collections_count'],
  comment: ['comment_count', 'comments_count'],
  view: ['view_count', 'views_count', 'read_count'],
};

export type WorkCountName = keyof typeof COUNT_KEYS;

/**
 * The first positive count wins over earlier zeros, so like_count 0 with likes_count 7 gives 7.
 * Without one the result is 0.
 */
export const readWorkCount = (counters: JsonRecord, name: WorkCountName): number =>
  Math.floor(COUNT_KEYS[name].map((key) => finiteNumber(counters[key]) ?? 0).find((count) => count > 0) ?? 0);

const compactNumber = new Intl.NumberFormat(undefined, { notation: 'compact', maximumFractionDigits: 1 });

/** Returns an empty text for 0. */
export const formatWorkCount = (count: number): string =>
  count > 0 && Number.isFinite(count) ? compactNumber.format(count) : '';
