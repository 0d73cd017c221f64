import { signInAsNewAccount, world } from '@testing/world';
import { expect, test } from 'vitest';
import { fetchChartPlacement } from '../music/musicCharts';
import { addSongsToPlaylist, createPlaylist } from '../music/playlists';
import { listMyProfileWorks } from './profileWorks';
import { publishPlaylistWork } from './publishing';

test('a playlist whose publication was not answered is published', async () => {
  await signInAsNewAccount();
  const { id: itemId } = await createPlaylist({ name: '路上' });
  const song = (await fetchChartPlacement('music', 'hot_tracks'))!.items[0]!;
  await addSongsToPlaylist(itemId, [String(song.id)]);
  await world.addFault({ path: `/api/role/playlist/${itemId}/publish`, cut: 'answer', times: 1 });
  await publishPlaylistWork({
    itemId,
    title: '归途',
    description: '',
    visibility: 'public',
    publishPrompt: false,
    autoRecognizeLyrics: false,
  });
  expect((await listMyProfileWorks()).map(({ title }) => title)).toEqual(['归途']);
});
