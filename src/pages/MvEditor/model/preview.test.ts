/*
 * Pins down the preview model's rules for sharing decoders between clips, choosing a video URL and
 * locating sprite tiles.
 */
import { clip, clipTask } from '@testing/mvEditor';
import { expect, it } from 'vitest';
import { assignDecoders, buildClipChains, previewVideoUrl, spriteFrameAt } from './preview';

// The pieces are passed out of order, so the chains must follow timeline order. Piece c ends at 6
// but d starts at 7, beyond the 0.05 s tolerance, so d begins its own chain.
it('chains the pieces of a split clip until one is moved away', () => {
  const piece = (id: string, start: number, trim_in: number) =>
    clip(id, start, trim_in + 2, { task_id: 'one', trim_in });
  const chains = buildClipChains([piece('c', 4, 4), piece('a', 0, 0), piece('b', 2, 2), piece('d', 7, 6)]);
  expect(Object.fromEntries(chains)).toEqual({ a: 'a', b: 'a', c: 'a', d: 'd' });
});

it.each([
  [['', ''], 'a', 'b', [0, 1]],
  [['a', 'b'], 'b', 'c', [1, 0]],
  [['b', 'x'], 'a', 'b', [1, 0]],
  [['b', ''], '', 'b', [1, 0]],
  [['a', ''], '', '', [0, 1]],
])('decoders that hold %j take "%s" and "%s" as %j', (held, shown, coming, slots) => {
  // With b and x held, a shown and b coming, b keeps slot 0 and a takes slot 1.
  expect(assignDecoders(held, shown, coming)).toEqual(slots);
});

it('never plays the full-size output of a task that has a preview status', () => {
  expect(previewVideoUrl(clipTask('a'))).toBe('/a.webm');
  expect(previewVideoUrl(clipTask('a', { preview_status: 'processing' }))).toBe('');
});

// Without an interval, tiles last 1 s: 23.4 gives index 23, so column 3, row 2. Time 99 is clamped
// to index 39.
it('finds the sprite tile of a time, and the last one beyond the sheet', () => {
  const sprite = { frame_count: 40, columns: 10, rows: 4 };
  const task = clipTask('a', { preview_sprite_url: '/sheet.png', preview_metadata: { sprite } });
  expect(spriteFrameAt(task, 23.4)).toMatchObject({ column: 3, row: 2, tileWidth: 160, tileHeight: 90 });
  expect(spriteFrameAt(task, 99)).toMatchObject({ column: 9, row: 3 });
  expect(spriteFrameAt({ ...task, preview_metadata: null }, 1)).toBeNull();
});
