/*
 * Runs the player in a real browser page against a simulated server, and checks that its queues,
 * the device's storage and the server agree in the end. A test prepares data through the same
 * services as the app, sets faults that refuse, delay or hold requests, opens a player and then
 * acts on it. Since loads and syncs run on their own, results are polled for, while a plain
 * `expect` after an action states what must be true at once. Waiting for a recorded call fixes the
 * order of events; `forgetCalls` before it keeps earlier requests from satisfying that wait.
 */
import { callsTo, librarySongs, openPlayer, queueOf, song } from '@testing/player';
import { signInAsNewAccount, world } from '@testing/world';
import { beforeEach, expect, test } from 'vitest';
import { getAuthUid } from '@/platform/storedSession';
import {
  addTrialTrack,
  listPlayerQueueSummaries,
  listTrialTracks,
  renameMusic,
} from '@/services/music/musicLibrary';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';
import {
  addSongsToPlaylist,
  createPlaylist,
  deletePlaylist,
  listMyPlaylists,
  updatePlaylist,
} from '@/services/music/playlists';
import { announceSongChange } from '@/services/music/songChanges';
import { HOT_QUEUE_ID } from '@/services/music/tracks/queue';
import { listVaultMusic, publishVaultMusic } from '@/services/vault/musicVault';
import { isShareable } from '../model/shownTrack';
import {
  clearQueuesCache,
  readPlayerState,
  readQueuesCache,
  readTrialList,
  saveTrialList,
} from './deviceStorage';
import { deferToIdle } from './scheduling';

/**
 * Lets `world.callAs` act for the same account as another device would, so that the player under
 * test isn't told of the change by the services on this page.
 */
let account: Awaited<ReturnType<typeof signInAsNewAccount>>;

beforeEach(async () => {
  // Faults go before the sign-in, so that none left by the previous test applies to it.
  await world.clearFaults();
  await world.forgetCalls();
  account = await signInAsNewAccount();
});

test('held back, only the essentials load; then the hot queue is selected, not played', async () => {
  // Both entries parse as JSON but have the wrong shape: one is null, the other has a number for
  // its tracks. The player has to load its queues in spite of them.
  localStorage.setItem(`vesaro_queues_cache_v2_${getAuthUid()}`, '[null,{"kind":"liked","tracks":7}]');
  const player = openPlayer({ heldBack: true });
  await expect.poll(() => player.queue('hot')?.tracks).toHaveLength(30);
  await expect.poll(() => player.state().queues.map(({ kind }) => kind)).toEqual(['trial', 'liked', 'hot']);
  expect(player.state()).toMatchObject({ visible: false, activeQueueId: null });
  // Checked after the essentials have arrived, when a load that ignored the hold would have had
  // time to show up among the calls.
  expect(await callsTo('favorites')).toEqual([]);

  player.setHeldBack(false);
  await player.preselected();
  expect(player.state()).toMatchObject({ visible: true, viewMode: 'dot', track: null, queueIndex: 0 });
  // Restoring the view must not start the audio either. The first song of the hot queue becomes
  // the current one at the next step, when the user presses play.
  player.restore();
  expect(player.audio.sources).toEqual([]);
  player.togglePause();
  expect(player.state().track?.id).toBe(player.queue('hot')?.tracks[0]?.id);
});

test("the device's audition list stands in until a retry brings the server's, less what was removed", async () => {
  // The two lists differ on purpose: the device has 'device' and 'removed', the server has
  // 'server' and 'removed'. The titles thus tell which list is shown.
  saveTrialList([song('device'), song('removed')]);
  await addTrialTrack(song('server'));
  await addTrialTrack(song('removed'));
  await world.addFault({ method: 'DELETE', path: '/api/role/trial/', status: 503 });
  await world.addFault({ method: 'GET', path: '/api/role/trial/list', status: 503 });
  const player = openPlayer();
  await expect.poll(() => player.titles('trial')).toEqual(['device', 'removed']);
  player.removeFromTrial('removed');
  // The removal has to be sent while its fault is in place. If the faults were cleared sooner, it
  // could succeed at the first attempt and the retry would go untested.
  await expect.poll(() => callsTo('/trial/removed')).not.toHaveLength(0);
  await world.clearFaults();
  await expect.poll(() => player.titles('trial'), { timeout: 30_000 }).toEqual(['server']);
});

test("a late audition list doesn't undo the user's changes", async () => {
  await addTrialTrack(song('old'));
  await world.addFault({ method: 'GET', path: '/api/role/trial/list', held: true });
  const player = openPlayer();
  // The list must be under way before the changes below, or it would already include them and not
  // be late.
  await expect.poll(() => callsTo('/trial/list')).not.toHaveLength(0);
  player.removeFromTrial('old');
  await player.play(song('new'));
  await world.letGo();

  // Applying the late list as it stands would bring 'old' back or lose 'new'. Both the device's
  // copy and the server's list are checked, since either could be left behind.
  await expect.poll(() => readTrialList().map(({ id }) => id)).toEqual(['new']);
  await expect.poll(listTrialTracks).toMatchObject([{ id: 'new' }]);
});

test('a song played before the audition list has arrived joins it', async () => {
  for (const id of ['a', 'b']) await addTrialTrack(song(id));
  await world.addFault({ method: 'GET', path: '/api/role/trial/list', held: true });
  const player = openPlayer();
  await player.play(song('new'));
  await world.letGo();
  await expect.poll(() => player.titles('trial')).toEqual(['a', 'b', 'new']);
  // The server's two songs go in front of the one that plays, so the index has to move to 2.
  // Without that it would point at 'a' while 'new' is heard.
  expect(player.state()).toMatchObject({ queueIndex: 2, track: { id: 'new' } });
});

test('a played queue is stored without URLs, and comes back at its position when there is no chart', async () => {
  const [first, second] = await librarySongs();
  const player = openPlayer();
  await player.playPlaylist(queueOf('mix', first, second));
  player.next();
  await expect.poll(listPlayerQueueSummaries).toContainEqual(expect.objectContaining({ id: 'mix' }));
  // The queue starts at index 0 and `next` moves it to 1. A position other than 0 is needed here,
  // because 0 would look the same as a fresh start.
  await expect.poll(readPlayerState).toEqual({ activeQueueId: 'mix', queueIndex: 1 });
  const storedQueues = async () => (await readQueuesCache('mix')).map(({ id }) => id);
  await expect.poll(storedQueues).toContain('mix');
  player.dispose();

  // A player that is held back has no active queue yet. If it stored that state, it would
  // overwrite the position that the previous player left.
  const waiting = openPlayer({ heldBack: true });
  await expect.poll(() => waiting.queue('hot')?.tracks).toHaveLength(30);
  // Queues are stored when the page is idle.
  await new Promise<void>((resolve) => deferToIdle(resolve));
  waiting.dispose();
  expect(readPlayerState()).toEqual({ activeQueueId: 'mix', queueIndex: 1 });
  expect(await storedQueues()).toContain('mix');
  // With the device's copy cleared, the position is still stored here, but the queue has to come
  // from the server, which was seen to list it above.
  await clearQueuesCache();

  // Without a chart there is no hot queue to preselect, which leaves the stored position to
  // decide.
  await world.addFault({ method: 'GET', path: '/api/music-charts', status: 503 });
  const later = openPlayer();
  await expect.poll(later.state).toMatchObject({ activeQueueId: 'mix', queueIndex: 1 });
  expect(later.queue('mix')?.tracks.map(({ audioUrl }) => audioUrl)).toEqual(['', '']);
  later.togglePause();
  // The tracks came back without URLs, so one has to be fetched on play. The single source belongs
  // to the second song, which shows that index 1 was used and the first song wasn't loaded on the
  // way.
  await expect.poll(() => later.audio.sources).toEqual([expect.stringContaining(second.id)]);
});

test('a viewed playlist gets its songs, and follows another device without losing the playing song', async () => {
  const [first, second] = await librarySongs();
  const { id } = await createPlaylist({ name: '夜路' });
  await addSongsToPlaylist(id, [first.id]);
  await addSongsToPlaylist(id, [second.id]);
  const player = openPlayer();
  await player.preselected();
  await expect.poll(() => player.queue(id)).toBeDefined();
  player.selectQueue(id);
  player.setViewMode('list');
  await expect.poll(() => player.titles(id)).toEqual([first.title, second.title]);
  // The song at index 1 plays, so that removing the one before it forces the index to change.
  player.playAt(1);

  // It isn't known when the realtime channel has joined, so the other device repeats its edit
  // until one arrives.
  const path = `/api/role/playlist/${id}/songs`;
  await world.callAs(account, 'DELETE', `${path}/${first.id}`);
  await expect
    .poll(async () => {
      // Each round ends with the first song removed again, so the playlist is the same after any
      // number of rounds.
      await world.callAs(account, 'POST', path, { vault_item_ids: [first.id] });
      await world.callAs(account, 'DELETE', `${path}/${first.id}`);
      return player.titles(id)?.[0];
    })
    .toBe(second.title);
  // The list shrinks from two songs to one and the playing song moves from index 1 to 0. An index
  // left at 1 would point past the end.
  expect(player.state()).toMatchObject({ queueIndex: 0, track: { title: second.title } });
});

// Both ways to recover run through the same steps. The second ignores the player and the id,
// because the event reaches the player through the window.
test.each([
  [
    'when it is selected again',
    (player: ReturnType<typeof openPlayer>, id: string) => player.selectQueue(id),
  ],
  ['when the line is back', () => window.dispatchEvent(new Event('online'))],
])("a playlist that couldn't be read doesn't count as empty, and is read again %s", async (_, readAgain) => {
  const [track] = await librarySongs();
  const { id } = await createPlaylist({ name: '夜路' });
  await addSongsToPlaylist(id, [track.id]);
  await world.addFault({ method: 'GET', path: `/api/role/playlist/${id}`, status: 503 });
  const player = openPlayer();
  await player.preselected();
  await expect.poll(() => player.queue(id)).toBeDefined();
  player.selectQueue(id);
  player.setViewMode('list');
  // The id in `unreadQueueIds` is what tells a failed read from a playlist without songs; the
  // track list alone couldn't.
  await expect.poll(() => player.state().unreadQueueIds).toEqual([id]);
  await world.clearFaults();
  readAgain(player, id);
  await expect.poll(() => player.titles(id)).toEqual([track.title]);
  // The mark has to go once the songs are there, or the list view would still treat the queue as
  // unread.
  expect(player.state().unreadQueueIds).toEqual([]);
});

test('a playlist that is selected again is read again, also while its prefetch fails', async () => {
  const [track] = await librarySongs();
  const { id } = await createPlaylist({ name: '夜路' });
  await addSongsToPlaylist(id, [track.id]);
  const refusal = { method: 'GET', path: `/api/role/playlist/${id}`, status: 503 };
  await world.addFault(refusal);
  // Holding this list keeps the prefetch back, so that the first failure comes from the selection
  // and the prefetch can be started later with `letGo`.
  await world.addFault({ path: '/api/role/player-queues/list', held: true });
  const player = openPlayer();
  await player.preselected();
  await expect.poll(() => player.queue(id)).toBeDefined();
  player.selectQueue(id);
  player.setViewMode('list');
  await expect.poll(() => player.state().unreadQueueIds).toEqual([id]);

  await world.clearFaults();
  await world.forgetCalls();
  // The prefetch is refused after a second, which leaves time to select the playlist while it is
  // still pending.
  await world.addFault({ ...refusal, delayMs: 1000 });
  await world.letGo();
  await expect.poll(() => callsTo(`/playlist/${id}`)).not.toHaveLength(0);
  // Cleared once the prefetch has been requested, so that a new request can succeed. The selection
  // below must send one of its own; if it waited for the pending prefetch, it would share its
  // failure.
  await world.clearFaults();
  player.selectQueue(id);
  await expect.poll(() => player.titles(id)).toEqual([track.title]);
});

test("hot songs that couldn't be read are read again when the line is back", async () => {
  await world.addFault({ path: '/api/music-charts/placement/music/hot_tracks', status: 503 });
  const player = openPlayer();
  // The refused request is the one for the chart's songs, and it marks the hot queue in the same
  // way as a playlist.
  await expect.poll(() => player.state().unreadQueueIds).toEqual([HOT_QUEUE_ID]);
  player.selectQueue(HOT_QUEUE_ID);
  player.setViewMode('list');
  await world.clearFaults();
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => player.queue('hot')?.tracks).toHaveLength(30);
  expect(player.state().unreadQueueIds).toEqual([]);
});

test('a song has its details in every queue from which it is played', async () => {
  const [track, other] = await librarySongs();
  const player = openPlayer();
  for (const id of ['chart', 'hot']) {
    await player.playPlaylist(queueOf(id, track, other));
    await expect.poll(() => player.state().track?.commentsEnabled).toBe(true);
    // Moves on to the other song, so that the second round starts from a different current track
    // and its value can't be left over from the first.
    player.next();
  }
});

test('a playlist plays as a page passes it, and leaves the player once it is deleted', async () => {
  const [first, second] = await librarySongs();
  const { id, name } = await createPlaylist({ name: '夜路' });
  await addSongsToPlaylist(id, [first.id, second.id]);
  const player = openPlayer();
  // The player's own read of the playlist has to be under way, because it would bring both songs.
  // The page passes just the second one, and its list has to win.
  await expect.poll(() => callsTo(`/playlist/${id}`)).not.toHaveLength(0);
  await player.playPlaylist({ id, name, tracks: [second] });
  player.setViewMode('list');
  await expect.poll(() => callsTo('/player-queues/sync')).not.toHaveLength(0);
  expect(player.titles(id)).toEqual([second.title]);

  player.dropPlaylist(id);
  expect(player.queue(id)).toBeUndefined();
  // The queue goes but the song doesn't stop: the audition queue takes over as the active one,
  // with the same track still playing.
  expect(player.state()).toMatchObject({
    activeQueueId: '__trial__',
    playing: true,
    track: { id: second.id },
  });
});

test('a playlist that was deleted on another device stays deleted while this one plays from it', async () => {
  // Two songs, so that `next` has one to move to after the deletion.
  const songs = (await librarySongs()).slice(0, 2);
  const { id, name } = await createPlaylist({ name: '夜路' });
  const player = openPlayer();
  await player.preselected();
  await player.playPlaylist({ id, name, tracks: songs });
  // The deletion waits until the device has stored the queue. The player that is opened later then
  // has a copy that it must not show.
  await expect.poll(() => readQueuesCache(id)).toContainEqual(expect.objectContaining({ id }));
  await world.callAs(account, 'DELETE', `/api/role/playlist/${id}`);
  await world.forgetCalls();
  // Changing the song makes the player sync its queue. That sync must not create the deleted
  // playlist anew on the server.
  player.next();
  await expect.poll(() => callsTo('/player-queues/sync')).not.toHaveLength(0);
  expect(await listPlayerQueueSummaries()).not.toContainEqual(expect.objectContaining({ id }));

  player.dispose();
  // The cache belongs to the page and not to a player, so the next player could otherwise be given
  // lists that were read before the deletion.
  invalidateMusicLibraryCache();
  await world.forgetCalls();
  const later = openPlayer();
  await expect.poll(() => callsTo('/player-queues/list')).not.toHaveLength(0);
  expect(later.queue(id)).toBeUndefined();
});

test('a song that gets a cover and is published keeps its one entry, with the new cover', async () => {
  const player = openPlayer();
  await player.play(song('own', { coverImage: '/old.png', coverThumbnail: '/old-small.png' }));
  await expect.poll(listTrialTracks).toHaveLength(1);
  // The announcement brings a new cover but no thumbnail. The old thumbnail shows the old cover,
  // so it has to become null instead of staying.
  announceSongChange({ id: 'own', coverImage: '/new.png' });
  announceSongChange({ id: 'own', libraryId: 'published' });
  // This song has another id than the entry, 'published' instead of 'own'. The `libraryId`
  // announced before is what connects them; without it the queue would have two entries.
  await player.play(song('published', { libraryId: 'published' }));
  expect(player.titles('trial')).toHaveLength(1);
  // The current track and the queue's entry are held separately in the state, so an update could
  // reach one and miss the other.
  for (const track of [player.state().track, player.queue('trial')!.tracks[0]])
    expect(track).toMatchObject({ coverImage: expect.stringContaining('new.png'), coverThumbnail: null });
  await expect.poll(listTrialTracks).toMatchObject([{ coverImage: expect.stringContaining('new.png') }]);
});

test('a song that is published while it plays can be shared at once', async () => {
  await world.fillVault(account);
  const own = (await listVaultMusic()).find(({ title }) => title === '山谷回声')!;
  const player = openPlayer();
  await player.play(song(own.id, { vaultItemId: own.id }));
  // The player has to ask about the song before it is published. Otherwise that answer could
  // already make it shareable, and the announcement of the change would go untested.
  await expect.poll(() => callsTo('/music-library/resolve')).not.toHaveLength(0);
  await publishVaultMusic(own.id, '');
  await expect.poll(() => isShareable(player.state().track)).toBe(true);
});

test('a deleted song leaves the player, which was playing it, and the stored audition list', async () => {
  const player = openPlayer();
  await player.play(song('kept'));
  await expect.poll(listTrialTracks).toHaveLength(1);
  // The request takes effect and its answer is held back, which is why the server's list reaches
  // two entries below while the player is still waiting.
  await world.addFault({ method: 'POST', path: '/api/role/trial/add', held: true });
  // The id differs from the `vaultItemId`, and the deletion names the latter. The song has to be
  // found by either.
  await player.play(song('other-id', { vaultItemId: 'deleted' }));
  announceSongChange({ id: 'deleted', isDeleted: true });
  expect(player.titles('trial')).toEqual(['kept']);
  expect(player.state()).toMatchObject({ track: null, playing: false, loading: false });
  // The removal must not overtake the addition.
  await expect.poll(listTrialTracks).toHaveLength(2);
  // The song is gone from the screen, but its removal hasn't been sent yet: it waits for the
  // answer to the addition.
  expect(await callsTo('/trial/deleted')).toEqual([]);
  await world.letGo();
  await expect.poll(listTrialTracks).toMatchObject([{ id: 'kept' }]);
});

test('a renamed song has its new name also in playlists that are fetched ahead', async () => {
  await world.fillVault(account);
  const own = (await listVaultMusic()).find(({ title }) => title === '山谷回声')!;
  const lists = [await createPlaylist({ name: '夜路' }), await createPlaylist({ name: '晨跑' })];
  for (const { id } of lists) await addSongsToPlaylist(id, [own.id]);
  await world.forgetCalls();
  // They are fetched one after the other: when the last one is requested, the others have arrived.
  const last = (await listMyPlaylists()).at(-1)!;
  await world.addFault({ method: 'GET', path: `/api/role/playlist/${last.id}`, held: true });
  const player = openPlayer();
  await expect.poll(() => callsTo(`/playlist/${last.id}`)).not.toHaveLength(0);
  // The rename meets both cases: one playlist has already been fetched with the old title, and the
  // other is on its way and may carry it.
  await renameMusic(own.id, '回声');
  await world.letGo();
  player.setViewMode('list');
  for (const { id } of lists) {
    player.selectQueue(id);
    await expect.poll(() => player.titles(id)).toEqual(['回声']);
  }
});

test('songs and playlists are as another device has changed them once the user returns', async () => {
  await world.fillVault(account);
  const own = (await listVaultMusic()).find(({ title }) => title === '山谷回声')!;
  const { id, name } = await createPlaylist({ name: '夜路' });
  await addSongsToPlaylist(id, [own.id]);
  const player = openPlayer();
  await player.preselected();
  // Puts the song into the audition queue as well as the playlist, so that the refresh has to
  // renew the current track and two entries.
  await player.play(song(own.id, { title: own.title }));
  await player.playPlaylist({ id, name, tracks: [song(own.id, { title: own.title })] });
  await expect.poll(() => callsTo('/player-queues/sync')).not.toHaveLength(0);

  const other = await createPlaylist({ name: '晨跑' });
  await world.callAs(account, 'PATCH', `/api/role/music/${own.id}/title`, { title: '回声' });
  await world.callAs(account, 'PATCH', `/api/role/playlist/${id}`, { name: '归途' });
  // The page is visible during the test, so the event counts as a return. It has an effect once
  // the player's stage is 'ready'.
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => player.state().track?.title).toBe('回声');
  expect([player.titles('trial'), player.titles(id)]).toEqual([['回声'], ['回声']]);
  expect([player.queue(id)?.name, player.queue(other.id)?.name]).toEqual(['归途', '晨跑']);
  // The second return covers removals, which a refresh that merely adds and renames would miss.
  await world.callAs(account, 'DELETE', `/api/role/playlist/${other.id}`);
  await world.callAs(account, 'DELETE', `/api/role/trial/${own.id}`);
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => player.queue(other.id)).toBeUndefined();
  await expect.poll(() => player.titles('trial')).toEqual([]);
});

test('a late list of playlists after the return undoes no change that was made here meanwhile', async () => {
  const [renamed, deleted] = [await createPlaylist({ name: '夜路' }), await createPlaylist({ name: '晨跑' })];
  const player = openPlayer();
  // The player stores its selection once all lists are loaded.
  await expect.poll(readPlayerState).not.toBeNull();
  // This playlist is the signal that the late list has been applied. Without it, the last check
  // could pass before the list had arrived.
  const { playlist: added } = await world.callAs<{ playlist: { id: string } }>(
    account,
    'POST',
    '/api/role/playlist/create',
    { name: '雨天' },
  );
  await world.forgetCalls();
  await world.addFault({ method: 'GET', path: '/api/role/playlist/list', held: true });
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => callsTo('/playlist/list')).not.toHaveLength(0);

  // Both changes are made while the old list is held. It was requested before them, so it can
  // still name the first playlist '夜路' and contain the second.
  await updatePlaylist(renamed.id, { name: '归途' });
  player.updateQueueName(renamed.id, '归途');
  await deletePlaylist(deleted.id);
  player.dropPlaylist(deleted.id);
  await world.letGo();
  await expect.poll(() => player.queue(added.id)).toBeDefined();
  expect([player.queue(renamed.id)?.name, player.queue(deleted.id)]).toEqual(['归途', undefined]);
});

test("liked songs match the server's list, even if it is empty", async () => {
  const liked = { ...queueOf('liked', song('unliked elsewhere')), kind: 'liked' };
  const { id } = (await listMyPlaylists()).find(({ kind }) => kind === 'liked')!;
  // The device's copy has a song that the server's list lacks. An empty answer must replace it
  // here, although an empty update to other queues keeps their tracks.
  localStorage.setItem(`vesaro_queues_cache_v2_${getAuthUid()}`, JSON.stringify([{ ...liked, id }]));
  const player = openPlayer();
  await expect.poll(() => callsTo('/player-queues/list')).not.toHaveLength(0);
  await expect.poll(() => player.titles('liked')).toEqual([]);
});

test('a like can be undone before it is answered, and one that exists already is a success', async () => {
  const [track] = await librarySongs();
  const player = openPlayer();
  await player.play(track);
  await world.addFault({ method: 'POST', path: '/api/role/playlist/*/songs', held: true });
  // The second tap comes before the first is answered, so it has to go by the state shown at that
  // moment, which is already liked.
  const taps = [player.toggleLike(), player.toggleLike()];
  expect(player.state().isLiked).toBe(false);
  await world.letGo();
  expect(await Promise.all(taps)).toEqual(['liked', 'unliked']);
  expect(player.titles('liked')).toEqual([]);
  // The song has left the liked queue by now, and the outcome is still 'unliked' and not 'error'.
  expect(await player.toggleTrackLike(track, false)).toBe('unliked');
});

test('a song that plays from the liked queue can be unliked and liked again', async () => {
  const [track] = await librarySongs();
  const player = openPlayer();
  expect(await player.likeTrack(track)).toBe('liked');
  await player.playPlaylist(player.queue('liked')!);
  // The first call takes the only song out of the queue that plays. The track has to stay the
  // current one, because the second call would fail without one.
  expect([await player.toggleLike(), await player.toggleLike()]).toEqual(['unliked', 'liked']);
  expect(player.titles('liked')).toEqual([track.title]);
});

test('a like shows at once, is added to the liked queue, and is reverted when it fails', async () => {
  const [track] = await librarySongs();
  const player = openPlayer();
  // With no current track there is nothing to like, which is reported as an error and not thrown.
  expect(await player.toggleLike()).toBe('error');
  await player.play(track);
  await world.addFault({ method: 'POST', path: '/api/role/playlist/*/songs', held: true });
  const liking = player.toggleLike();
  await expect.poll(() => player.state().isLiked).toBe(true);
  await world.letGo();
  expect(await liking).toBe('liked');
  await expect.poll(() => player.titles('liked')).toEqual([track.title]);
  const stored = { kind: 'liked', tracks: [expect.objectContaining({ title: track.title })] };
  await expect.poll(() => readQueuesCache(null)).toContainEqual(expect.objectContaining(stored));
  expect(await player.likeTrack(track)).toBe('already');

  // Fails once, so that the first attempt is reverted and the second one succeeds.
  await world.addFault({ method: 'DELETE', path: '/api/role/playlist', status: 500, times: 1 });
  expect(await player.toggleLike()).toBe('error');
  expect(player.state().isLiked).toBe(true);
  expect(await player.toggleLike()).toBe('unliked');
  const mirrored = (await callsTo('/interactions')).map(({ json }) => json);
  // Two entries are expected and no more: neither the repeated like nor the unlike that failed may
  // be passed on.
  expect(mirrored).toMatchObject([{ enabled: true, target_id: track.id }, { enabled: false }]);
});

test('the active, liked and audition queues cannot be removed, and an empty update keeps tracks', async () => {
  const player = openPlayer();
  await expect.poll(() => player.queue('liked')).toBeDefined();
  await player.playPlaylist(queueOf('active', song('a')));
  player.upsertQueue({ ...queueOf('other', song('b')), kind: 'favorite' });
  // The update has neither tracks nor a kind. The new name is taken over, while the song 'b' and
  // the kind 'favorite' stay.
  player.upsertQueue({ id: 'other', name: 'renamed', tracks: [] });
  expect(player.queue('other')).toMatchObject({ name: 'renamed', kind: 'favorite', tracks: [{ id: 'b' }] });

  // The connection breaks once, so the removal has to be sent again: the call is counted twice at
  // the end.
  await world.addFault({ method: 'DELETE', path: '/api/role/player-queues/', cut: true, times: 1 });
  player.selectQueue('other');
  const ids = ['active', player.queue('liked')!.id, '__trial__', 'missing', 'other'];
  // The results follow the order of `ids`. The first three queues are protected, the fourth
  // doesn't exist, and 'other' can go.
  expect(await Promise.all(ids.map(player.removeQueue))).toEqual([false, false, false, false, true]);
  expect(player.state().viewQueueId).toBe('active');
  await expect.poll(() => callsTo('/player-queues/other')).toHaveLength(2);
});

test('a closed player stays empty while loads finish, until a song is played', async () => {
  const player = openPlayer();
  await player.play(song('a'));
  // Closes while the lists are still loading, so that their answers arrive at a closed player.
  player.closePlayer();
  expect(player.audio.paused).toBe(true);
  await expect.poll(() => callsTo('/player-queues/list')).not.toHaveLength(0);
  expect(player.state()).toMatchObject({ visible: false, track: null, queues: [] });

  await player.play(song('b'));
  expect(player.state()).toMatchObject({ visible: true, viewMode: 'bar' });
  // Playing opens the player again with a fresh audition queue: 'a', played before it was closed,
  // isn't in it.
  expect(player.titles('trial')).toEqual(['b']);
});
