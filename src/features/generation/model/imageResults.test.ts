/*
 * Tests how a server reply becomes the cells of the result grid, and how stored runs are read
 * back. The replies pass through the real normalizing and summarizing functions, so the tests
 * depend on those as well.
 */
import { expect, it } from 'vitest';
import { normalizeImageBatch, summarizeImageBatch } from '@/services/media/model/imageBatch';
import { i18next } from '@/texts/setup';
import {
  buildResultSet,
  emptyRun,
  mergeSavedResults,
  parseRuns,
  resultSetFingerprint,
  resultSlots,
} from './imageResults';

const image = (place: number, fields = {}) => ({
  status: 'succeeded',
  image_url: `/${place}.png`,
  vault_item_id: `item-${place}`,
  sequence_no: place,
  provider: 'a',
  ...fields,
});

/**
 * The run asks for 6 images but the reply says 4, which shows that the server's count wins.
 */
const setOf = (...tasks: object[]) =>
  buildResultSet(
    summarizeImageBatch(normalizeImageBatch({ requested_count: 4, tasks })),
    { ...emptyRun(6), aspect: '3:2', imageModel: 'model' },
    i18next.getFixedT(null, 'developImage'),
  );

it('keeps placeholders while a batch is running, and closes the gaps at its end', () => {
  // The third task failed, so no item has number 3: its cell stays empty while the batch runs and
  // disappears afterwards.
  const set = setOf(image(1), image(2), { status: 'failed', sequence_no: 3 }, image(4));
  expect(set).toMatchObject({ requestedCount: 4, meta: '3:2  ·  model  ·  3 张', degraded: '' });
  expect(resultSlots(set, true).map((item) => item?.sequenceNo)).toEqual([1, 2, undefined, 4]);
  expect(resultSlots(set, false).map((item) => item?.sequenceNo)).toEqual([1, 2, 4]);
});

it('numbers an image for which the server sent no number, and detects a second provider', () => {
  // The 9 only shapes the URL here. The missing number falls back to the position in the list, and
  // 3:2 gives the ratio 1.5.
  const set = setOf(image(1), image(9, { sequence_no: null, vault_item_id: null, provider: 'b' }));
  expect(set.items[1]).toMatchObject({ sequenceNo: 2, itemId: '', aspectRatio: 1.5 });
  expect(set.degraded).toContain('自动调整');
});

it('treats a newly signed URL as the same image, and keeps its saved state', () => {
  const first = setOf(image(1));
  // Only the URL differs. The fingerprint prefers the item id, so it stays equal.
  const signedAgain = image(1, { image_url: '/1.png?v=2' });
  expect(resultSetFingerprint(setOf(signedAgain))).toBe(resultSetFingerprint(first));

  const saved = { ...first.items[0]!, saved: true, permanentUrl: '/kept.png' };
  const next = setOf(signedAgain, image(2));
  expect(resultSetFingerprint(next)).not.toBe(resultSetFingerprint(first));
  // The saved entry keeps its earlier URL too, not the newly signed one.
  expect(mergeSavedResults([saved], next.items)).toEqual([saved, next.items[1]]);
});

it('keeps a batch that is still running after a restart, reports an interrupted request, and drops old results', () => {
  const items = [{ url: '/1.png', itemId: 'item-1', saved: true }];
  // `known` has no start time and would count as old, but its batch id keeps it. `old` is dropped
  // only because its image was saved, and `damaged` because it reads as an empty run.
  const runs = parseRuns({
    known: { pending: true, batchId: 'b', items },
    unanswered: { pending: true, open: true },
    recent: { items, startedAt: Date.now() },
    old: { items, startedAt: Date.now() - 25 * 3600_000 },
    damaged: null,
  });
  expect(runs).toMatchObject({
    known: { pending: false, batchId: 'b', failure: '', items: [{ saved: true }] },
    unanswered: { pending: false, failure: 'interrupted', open: true },
    recent: { items },
  });
  expect(Object.keys(runs)).toEqual(['known', 'unanswered', 'recent']);
});
