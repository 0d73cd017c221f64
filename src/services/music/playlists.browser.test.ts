import { publishNewSong } from '@testing/publishedSong';
import { signInAsNewAccount, signOutOfPage, untilCalled, world } from '@testing/world';
import { beforeEach, expect, test, vi } from 'vitest';
import type { TestAccount } from '../../../cloud/controls/client';
import { fetchChartPlacement, peekChartPlacement } from './musicCharts';
import {
  addTrialTrack,
  deletePlayerQueue,
  getPlayerQueue,
  listPlayerQueueSummaries,
  listTrialTracks,
  recordMusicLibraryPlay,
  removeTrialTrack,
  setMusicLibraryLike,
  syncPlayerQueues,
} from './musicLibrary';
import {
  addSongsToPlaylist,
  createPlaylist,
  emitFavoritePlaylistsChanged,
  FAVORITE_PLAYLISTS_CHANGED_EVENT,
  favoritePlaylist,
  getPlaylist,
  getPublishedPlaylist,
  isPlaylistFavorited,
  listFavoritePlaylists,
  listMyPlaylists,
  publishPlaylist,
  recordPlaylistPlay,
  removeSongFromPlaylist,
} from './playlists';
import { normalizeTrack } from './tracks/normalizeTrack';
import { queueFromFavoritePlaylist, queueFromPlaylist, toServerQueue } from './tracks/queueRecords';

let me: TestAccount;
const apiCalls = async () => (await world.calls()).filter((call) => call.path.startsWith('/api/'));
const paths = async () => (await apiCalls()).map((call) => `${call.method} ${call.path}`);

beforeEach(async () => {
  await signOutOfPage();
  await world.clearFaults();
  me = await signInAsNewAccount();
  await world.forgetCalls();
});

const chartSongs = async () => (await fetchChartPlacement('music', 'hot_tracks'))!.items;

/** Other tests collect those of the charts at the same time. */
async function publishNewPlaylist(): Promise<string> {
  const { id } = await createPlaylist({ name: '路上' });
  const songs = (await chartSongs()).slice(0, 4);
  await addSongsToPlaylist(
    id,
    songs.map((song) => String(song.id)),
  );
  return (await publishPlaylist(id, {})).library_playlist_id;
}

test('songs whose addition was not answered count as added', async () => {
  const { id } = await createPlaylist({ name: '路上' });
  const song = String((await chartSongs())[0]!.id);
  await world.addFault({ path: `/api/role/playlist/${id}/songs`, cut: 'answer' });
  expect(await addSongsToPlaylist(id, [song])).toMatchObject({
    song_count: 1,
    songs: [{ library_id: song }],
  });
  await world.clearFaults();
  await expect(addSongsToPlaylist(id, [song])).rejects.toMatchObject({ status: 409 });
});

test('lists are asked for once until something changes', async () => {
  const [liked] = await listMyPlaylists();
  expect(liked?.kind).toBe('liked');
  await listMyPlaylists();
  expect(await paths()).toEqual(['GET /api/role/playlist/list']);
  const { id } = await createPlaylist({ name: '路上' });
  expect((await listMyPlaylists()).map((list) => list.name)).toEqual(['喜欢', '路上']);

  const song = (await chartSongs())[0]!;
  const added = await addSongsToPlaylist(id, [String(song.id)]);
  expect(added.song_count).toBe(1);
  const queue = queueFromPlaylist(await getPlaylist(id));
  expect(queue).toMatchObject({ name: '路上', tracks: [{ title: song.title, libraryId: song.id }] });
  await removeSongFromPlaylist(id, queue.tracks[0]!.id);
  expect((await getPlaylist(id)).songs).toEqual([]);
  await expect(removeSongFromPlaylist(id, 'a/b c')).rejects.toThrow('歌曲不在歌单中');
  expect((await paths()).at(-1)).toBe(`DELETE /api/role/playlist/${id}/songs/a%2Fb%20c`);
});

test('a favourite is toggled once, and the older path is used only where the newer is missing', async () => {
  const id = await publishNewPlaylist();
  const path = `/api/playlist-library/${id}`;
  expect(await favoritePlaylist(id)).toMatchObject({ favorited: true, favorite_count: 1 });
  expect(await isPlaylistFavorited(id)).toBe(true);
  const { data, total } = await listFavoritePlaylists();
  expect([data[0]?.id, total]).toEqual([id, 1]);
  expect(queueFromFavoritePlaylist(await getPublishedPlaylist(id)).tracks).toHaveLength(4);

  await world.forgetCalls();
  await world.addFault({ path: `${path}/favorite`, status: 500, body: { detail: '稍后' } });
  await expect(favoritePlaylist(id)).rejects.toThrow('稍后');
  expect(await paths()).toEqual([`POST ${path}/favorite`]);

  await world.clearFaults();
  await world.addFault({ path: `${path}/favorite`, status: 404 });
  await world.addFault({
    path: `${path}/subscribe`,
    status: 200,
    body: { subscribed: true, subscribe_count: 3 },
  });
  expect(await favoritePlaylist(id)).toEqual({ favorited: true, favorite_count: 3, subscribe_count: 3 });
  await world.addFault({ path: `${path}/subscribed`, status: 200, body: { subscribed: true } });
  expect(await isPlaylistFavorited(id)).toBe(true);

  await world.addFault({ path: `${path}/play`, cut: true });
  await recordPlaylistPlay(id);
});

test('the vault is notified of a changed favourite', () => {
  const heard = vi.fn();
  window.addEventListener(FAVORITE_PLAYLISTS_CHANGED_EVENT, (event) => heard((event as CustomEvent).detail), {
    once: true,
  });
  emitFavoritePlaylistsChanged({ id: 'p', favorited: false });
  expect(heard).toHaveBeenCalledWith({ id: 'p', favorited: false });
});

test('a chart is cached for minutes, refreshed in the background, and undefined after a failure', async () => {
  await world.addFault({ path: '/api/music-charts/', status: 500 });
  expect(await fetchChartPlacement('music', 'hot_tracks')).toBeUndefined();
  await world.clearFaults();
  const first = await fetchChartPlacement('music', 'hot_tracks');
  expect(first?.total).toBeGreaterThan(30);
  expect(peekChartPlacement('music', 'hot_tracks')).toBe(first);
  await world.forgetCalls();
  const later = Date.now() + 6 * 60_000;
  const clock = vi.spyOn(Date, 'now').mockReturnValue(later);
  const renewed = vi.fn();
  expect(await fetchChartPlacement('music', 'hot_tracks', renewed)).toBe(first);
  await vi.waitFor(() => expect(renewed).toHaveBeenCalledOnce());
  clock.mockRestore();
  expect(await paths()).toEqual(['GET /api/music-charts/placement/music/hot_tracks']);
});

test('plays are anonymous, likes belong to the signed-in user', async () => {
  const song = await publishNewSong(me);
  await world.forgetCalls();
  await world.addFault({ path: `/api/music-library/${song}/like`, status: 401, times: 1 });
  expect((await setMusicLibraryLike(song, true)).like_count).toBe(1);
  await signOutOfPage();
  await recordMusicLibraryPlay(song);
  const calls = await apiCalls();
  expect(calls.map((call) => Boolean(call.headers.authorization))).toEqual([true, true, false]);
});

test('a like whose answer was lost is not reported as failed', async () => {
  const song = await publishNewSong(me);
  await world.addFault({ path: `/api/music-library/${song}/like`, cut: 'answer', times: 1 });
  expect((await setMusicLibraryLike(song, true)).like_count).toBe(1);
});

test('a song that is played while its removal from the audition list is being repeated stays there', async () => {
  await addTrialTrack({ id: 'a' });
  await world.addFault({ path: '/api/role/trial/a', held: true, cut: true, times: 1 });
  const removal = removeTrialTrack('a');
  await untilCalled('/api/role/trial/a');
  const addition = addTrialTrack({ id: 'a' });
  await world.letGo();
  await Promise.all([removal, addition]);
  expect(await listTrialTracks()).toMatchObject([{ id: 'a' }]);
});

test('the player’s lists come back as they were sent', async () => {
  const track = normalizeTrack({ id: 'a/1', title: 'A', audioUrl: '/api/x.mp3', libraryId: 'l' });
  expect(track.audioUrl).toBe(`${world.origin}/api/x.mp3`);
  await addTrialTrack(track);
  expect(await listTrialTracks()).toMatchObject([{ id: 'a/1' }]);
  await removeTrialTrack('a/1');
  expect(await listTrialTracks()).toEqual([]);

  const queue = toServerQueue({ id: 'q 1', name: '', tracks: [track] }, 9);
  expect(queue).toMatchObject({
    name: '歌单',
    last_played_index: 0,
    tracks: [{ audioUrl: '', audioUrls: [] }],
  });
  await syncPlayerQueues([queue]);
  expect(await listPlayerQueueSummaries()).toMatchObject([{ id: 'q 1', song_count: 1 }]);
  expect((await getPlayerQueue('q 1'))?.tracks).toMatchObject([{ title: 'A' }]);
  await deletePlayerQueue('q 1');
  expect(await getPlayerQueue('q 1')).toBeUndefined();
});
