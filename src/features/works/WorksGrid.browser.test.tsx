/*
 * Checks the works grid in a real browser, along with the plain functions that it and the player
 * rely on: cover shapes, column balance, type labels and the conversion of a work to a track. The
 * function tests compare returned values, while the last two mount the grid, since they need real
 * clicks and real image loading.
 */
import { mount } from '@testing/renderHook';
import { world } from '@testing/world';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { isSameTrack } from '@/player/model/identity';
import type { ProfileWork } from '@/services/works/profileWorks';
import { balanceColumns } from './model/columns';
import { workCoverShape } from './model/workFacts';
import { profileWorkToTrack } from './profileWorkToTrack';
import { WorksGrid } from './WorksGrid';
import { type WorksGridLabels, workTypeLabel } from './workLabels';

/**
 * A playable song unless `fields` say otherwise. The cast lets the tests leave out the fields that
 * they don't need.
 */
const work = (id: string, fields: Partial<ProfileWork> = {}) =>
  ({
    id,
    title: id,
    work_type: 'music',
    media_url: 'https://audio.invalid/1',
    metadata: {},
    ...fields,
  }) as ProfileWork;

const labels: WorksGridLabels = {
  emptyDescription: '暂无介绍',
  music: '音乐',
  image: '图片',
  generic: '作品',
  imageFallback: '图片',
  playWork: (title) => `播放 ${title}`,
};

// The first ratio wins over a size that would be landscape. In the second row the size wins over
// `aspectRatio`, and the width of 0 is passed over for `image_width`. A ratio that can't be read,
// without a size, gives a square.
test.each([
  [{ aspect_ratio: '9:16', width: 1200, height: 800 }, 'portrait'],
  [{ aspectRatio: '1:1', width: 0, image_width: 1200, height: 800 }, 'landscape'],
  [{ aspect_ratio: 'wide' }, 'square'],
])('an image with %o is %s', (metadata, shape) => {
  expect(workCoverShape(work('a', { work_type: 'image', metadata }))).toBe(shape);
});

// With a portrait cover, the tall card is estimated at 133 + 18 + 3 × 17 = 202, and a song with a
// square cover at 100 + 18 + 17 = 135. After `tall`, the left column leads by 202, then by 67
// after `a`, −68 after `b` and 67 after `c`, so `d` goes right.
test('each work goes to the shorter column', () => {
  const tall = work('tall', {
    work_type: 'image',
    description: '一\n二\n三',
    metadata: { aspect_ratio: '3:4' },
  });
  const { left, right } = balanceColumns([tall, ...[...'abcd'].map((id) => work(id))], {
    ...labels,
    showAuthor: false,
  });
  expect([left, right].map((column) => column.map(({ id }) => id).join(' '))).toEqual(['tall c', 'a b d']);
});

test('a storyboard clip is distinguished from an MV', () => {
  const clip = work('a', { work_type: 'mv', metadata: { mv_asset_type: 'storyboard_video_clip' } });
  expect([clip, work('b', { work_type: 'mv' })].map((mv) => workTypeLabel(mv, labels))).toEqual([
    '片段',
    'MV',
  ]);
});

test("a track doesn't reveal a private prompt or a private work", () => {
  const metadata = { prompt: '秘密', lrc: '[00:01]夜', moods: [' Night ', ''] };
  // Approved, so that `shareable: false` can't be due to the review.
  const secret = work('a', { source_id: 'song', visibility: 'private', review_status: 'approved', metadata });
  expect(profileWorkToTrack(secret)).toMatchObject({
    id: 'song',
    profileWorkId: 'a',
    prompt: undefined,
    shareable: false,
    lyrics: '[00:01]夜',
    moods: ['Night'],
    coverThumbnail: null,
  });
  expect(profileWorkToTrack(work('b', { media_url: null }))).toBeNull();
});

// The track's own id would be `song`, so the match has to come from the vault item's id.
test('a song that plays as a work is recognised by the id with which its owner renames it', () => {
  const published = work('a', { source_id: 'song', source_vault_item_id: 'vault item' });
  expect(isSameTrack(profileWorkToTrack(published), { id: 'vault item' })).toBe(true);
});

test("a card's own buttons don't play it, and a song without audio can't be played", async () => {
  const actions = { onPlayWork: vi.fn(), onOpenWork: vi.fn(), onToggleLike: vi.fn(), onManageWork: vi.fn() };
  const works = [work('a'), work('mute', { media_url: null })];
  mount(<WorksGrid works={works} labels={labels} showMusicLike showManage {...actions} />);
  for (const name of ['喜欢 a', '管理作品 a', '播放 a']) await page.getByRole('button', { name }).click();
  // In the order of the keys in `actions`: play, open, like, manage. A press that also reached the
  // card would raise the first or second number.
  expect(Object.values(actions).map(({ mock }) => mock.calls.length)).toEqual([1, 0, 1, 1]);
  // Two cards, but only the one with audio has the action.
  expect(document.querySelectorAll('.work-card-action')).toHaveLength(1);
});

test('the full cover replaces a broken thumbnail, and the glyph a broken cover', async () => {
  const cover = `${world.origin}/media/covers/sea-1.png`;
  const broken = `${world.origin}/media/covers/BROKEN`;
  const works = [
    work('a', { cover_thumbnail_url: broken, cover_url: cover }),
    work('b', { cover_url: broken }),
  ];
  const { container } = mount(<WorksGrid works={works} labels={labels} />);
  // While this flag is true, React warns about state updates outside `act`, and image errors
  // arrive from the browser at a time of their own.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false);
  await expect
    .poll(() => [...container.querySelectorAll('img')].map((image) => image.naturalWidth > 0))
    .toEqual([true]);
  expect(page.getByText('♪').elements()).toHaveLength(1);
});
