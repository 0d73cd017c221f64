/*
 * Tests how publishing recovers when the first answer is lost or when the item is published
 * already. Both cases run against the test world, and the outcome is judged by the published list
 * or by the error.
 */
import { signInAsNewAccount, world } from '@testing/world';
import { expect, test } from 'vitest';
import { fetchChartPlacement } from '../music/musicCharts';
import { addSongsToPlaylist, createPlaylist } from '../music/playlists';
import { listMyProfileWorks } from './profileWorks';
import { PublishedElsewhereError, publishMusicWork, publishPlaylistWork } from './publishing';

const ORDER = {
  title: '归途',
  description: '',
  visibility: 'private',
  publishPrompt: false,
  autoRecognizeLyrics: false,
} as const;

test('a playlist whose publication was not answered is published', async () => {
  await signInAsNewAccount();
  const { id: itemId } = await createPlaylist({ name: '路上' });
  const song = (await fetchChartPlacement('music', 'hot_tracks'))!.items[0]!;
  await addSongsToPlaylist(itemId, [String(song.id)]);
  // Cuts off only the first answer, so the repeated request can succeed.
  await world.addFault({ path: `/api/role/playlist/${itemId}/publish`, cut: 'answer', times: 1 });
  await publishPlaylistWork({ ...ORDER, itemId });
  // The request was sent twice, yet exactly one work may exist.
  expect((await listMyProfileWorks()).map(({ title }) => title)).toEqual(['归途']);
});

test('a song that another device has published counts as published only if it is as ordered', async () => {
  const account = await signInAsNewAccount();
  await world.fillVault(account);
  const { items } = await world.callAs<{ items: { id: string; title: string }[] }>(
    account,
    'GET',
    '/api/role/music/list',
  );
  const itemId = items.find(({ title }) => title === '山谷回声')!.id;
  // Plays the other device by calling the server directly, past the app's services and their
  // caches. No description is sent, which must still match the empty one in `ORDER`.
  await world.callAs(account, 'POST', '/api/role/music/publish', {
    item_id: itemId,
    title: ORDER.title,
    visibility: 'private',
  });
  await publishMusicWork({ ...ORDER, itemId });
  // Only the visibility differs from what is published, and that is enough for the refusal.
  await expect(publishMusicWork({ ...ORDER, itemId, visibility: 'public' })).rejects.toThrow(
    PublishedElsewhereError,
  );
});
