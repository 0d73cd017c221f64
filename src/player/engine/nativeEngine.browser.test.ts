/*
 * Runs the player with the native engine against a simulated native player, and checks both the
 * plugin calls that go out and the session state that comes back. The simulations are set up
 * before the dynamic imports, so that the loaded modules find them. Reports arrive asynchronously,
 * hence the polling assertions. Each test begins signed in, because the engine listens to reports
 * only for a user and needs an access token to start.
 */
import { rendered } from '@testing/frames';
import { simulateNativePlayer } from '@testing/nativePlayer';
import { simulatePhoneShell } from '@testing/phoneShell';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';

const shell = simulatePhoneShell();
const native = simulateNativePlayer({ silent: true });
const { signInAsNewAccount, signOutOfPage } = await import('@testing/world');
const { takeAudioFocus } = await import('@/lib/media/audioFocus');
const { VesaroMusicPlayer } = await import('@/platform/plugins/musicPlayer');
const { librarySongs, openPlayer, queueOf, song } = await import('@testing/player');
const { createNativeEngine } = await import('./nativeEngine');
const { toNativeTrack } = await import('./nativeTrack');

/** Creates a player, and records the plugin calls that it makes. */
function openNativePlayer() {
  const before = (method: string) => shell.calls(`VesaroMusicPlayer.${method}`);
  // Remembers the calls recorded so far by object identity, so that sent returns only later ones.
  // This covers just the four listed methods; another one has to be added here before a test
  // counts its calls.
  const skipped = new Set(['playQueue', 'setQueue', 'pause', 'seek'].flatMap(before));
  const sent = (method: string) => before(method).filter((call) => !skipped.has(call));
  return { ...openPlayer({ engine: createNativeEngine }), sent };
}

const idsOf = (call?: Record<string, unknown>) => (call?.tracks as { id: string }[])?.map(({ id }) => id);

beforeEach(async () => {
  await signInAsNewAccount();
});

test('the native player gets the whole queue, and the app follows it from song to song', async () => {
  const player = openNativePlayer();
  await player.playPlaylist(queueOf('mix', song('a'), song('b', { aiFileMarked: true }), song('c')), 1);
  expect(player.sent('playQueue')).toMatchObject([{ startIndex: 1, accessToken: expect.any(String) }]);

  // At 115 of 120 seconds the marked song b already gives way to c, and the app learns of it only
  // through a report.
  native.playTo(115);
  await expect.poll(player.state).toMatchObject({ track: { id: 'c' }, queueIndex: 2, playing: true });
  player.seek(1.5);
  // The fraction 1.5 is clamped to 1, and 1 × 120 s × 1000 gives 120000 ms.
  await expect.poll(() => player.sent('seek')).toEqual([{ positionMs: 120_000 }]);
  player.prev();
  await expect.poll(() => player.state().track?.id).toBe('b');
  // Still one call: prev moved within the queue that the native player already had.
  expect(player.sent('playQueue')).toHaveLength(1);
});

test('only the last of two quick starts is sent', async () => {
  const player = openNativePlayer();
  await Promise.all([player.play(song('a')), player.play(song('b'))]);
  // The first start is no longer current once its token has arrived, so it returns before
  // playQueue. Both songs are in the trial queue by then, which puts b at index 1.
  expect(player.sent('playQueue')).toMatchObject([{ startIndex: 1 }]);
});

test('an edit of the active queue reaches the native player without a restart', async () => {
  const player = openNativePlayer();
  await player.playPlaylist(queueOf('mix', song('a'), song('b')));
  player.upsertQueue(queueOf('mix', song('new'), song('a')));
  await expect.poll(() => idsOf(player.sent('setQueue').at(-1))).toEqual(['new', 'a']);
  // Song a moved from index 0 to 1, and restart: false lets it play on.
  expect(player.sent('setQueue').at(-1)).toMatchObject({ queueIndex: 1, restart: false });
  expect(player.state()).toMatchObject({ track: { id: 'a' }, queueIndex: 1 });
});

test('next reaches a song that has no URL yet, and plays it with a fresh one', async () => {
  const player = openNativePlayer();
  const [stored] = await librarySongs();
  await player.playPlaylist(queueOf('mix', song('a'), { ...stored, audioUrl: '' }, song('c')));
  // The song without a URL is left out, so 2 of 3 tracks were sent. That makes skip step through
  // the app's queue, as the native player would go straight to c.
  expect(idsOf(player.sent('playQueue')[0])).toEqual(['a', 'c']);

  // The native player keeps reporting the previous song while the URL is fetched.
  const send = window.fetch;
  const requests = vi.spyOn(window, 'fetch').mockImplementation((...request) => {
    native.playTo(1);
    return send(...request);
  });
  // Registered as a cleanup, so fetch is restored even if an assertion below fails.
  onTestFinished(() => requests.mockRestore());
  player.next();
  await expect.poll(() => idsOf(player.sent('playQueue')[2])).toEqual(['a', stored.id, 'c']);
  await expect.poll(player.state).toMatchObject({ track: { id: stored.id }, queueIndex: 1, playing: true });
});

test('failed commands fall back: pause is sent again, resume and next start a track', async () => {
  const player = openNativePlayer();
  await player.playPlaylist(queueOf('mix', song('a'), song('b')));
  for (const method of ['pause', 'resume', 'next']) native.failNext(method);

  player.togglePause();
  await expect.poll(() => player.sent('pause')).toHaveLength(2);
  await expect.poll(() => player.state().playing).toBe(false);
  player.togglePause();
  await expect.poll(player.state).toMatchObject({ playing: true, loading: false });
  player.next();
  // The first 0 is the original start, the second the restart of a after the refused resume, and
  // the 1 is the step to b after the refused next.
  await expect.poll(() => player.sent('playQueue').map((call) => call.startIndex)).toEqual([0, 0, 1]);
});

test('a song continues from where its player has failed or was terminated', async () => {
  const player = openNativePlayer();
  await player.play(song('a'));
  native.playTo(30);
  native.failPlayback();
  // The recovery starts the song anew and then seeks to the clock's position, 30 s × 1000.
  await expect.poll(() => player.sent('seek')).toEqual([{ positionMs: 30_000 }]);
  await expect.poll(() => player.clock().currentTime).toBe(30);

  await VesaroMusicPlayer.stop();
  await expect.poll(player.state).toMatchObject({ playing: false });
  player.togglePause();
  // A stopped native player reports no song, so the clock stays at 30 and the restart seeks there
  // a second time.
  await expect.poll(() => player.sent('seek')).toEqual([{ positionMs: 30_000 }, { positionMs: 30_000 }]);
});

test('another sound keeps playing despite a late report from before the pause', async () => {
  const player = openNativePlayer();
  await player.play(song('a'));
  await expect.poll(() => player.state().playing).toBe(true);
  const video = { pause: vi.fn() };
  takeAudioFocus(video);
  // This report still says playing while the pause command is running. If it were applied, it
  // would look like a new start and pause the video.
  native.playTo(1);
  await expect.poll(() => player.sent('pause')).toHaveLength(1);
  await rendered();
  expect(video.pause).not.toHaveBeenCalled();

  // No command of the app is running now, so this report counts as a real start and the video has
  // to give way.
  await VesaroMusicPlayer.resume();
  await expect.poll(() => video.pause).toHaveBeenCalledOnce();
});

test('error events restart the song three times, then playback stops', async () => {
  const player = openNativePlayer();
  await player.play(song('broken'));
  for (let failure = 1; failure <= 3; failure += 1) {
    native.failPlayback();
    await expect.poll(() => player.state().playing).toBe(true);
  }
  // The fourth failure finds the recovery attempts used up, so the song is given up.
  native.failPlayback();
  await rendered();
  expect(player.state()).toMatchObject({ playing: false, loading: false });
  await player.play(song('sound'));
  // Four zeros are the first start and three restarts of the broken song. The 1 is the next song,
  // added behind it in the trial queue.
  expect(player.sent('playQueue').map((call) => call.startIndex)).toEqual([0, 0, 0, 0, 1]);
});

test('each song of a long queue can have an expired URL', async () => {
  const player = openNativePlayer();
  await player.playPlaylist(queueOf('mix', ...[...'abcde'].map((id) => song(id))));
  // Each row lists the start indexes expected so far. Reaching 120 s moves to the next song
  // without a playQueue call, and the failure then restarts that one. Four failures are more than
  // one song is allowed, so the attempts must count anew for each song.
  for (const started of [
    [0, 1],
    [0, 1, 2],
    [0, 1, 2, 3],
    [0, 1, 2, 3, 4],
  ]) {
    native.playTo(120);
    native.failPlayback();
    await expect.poll(() => player.sent('playQueue').map((call) => call.startIndex)).toEqual(started);
    await expect.poll(() => player.state().playing).toBe(true);
  }
});

test('music that still plays from an earlier visit is shown as stopped, and the first tap plays', async () => {
  await VesaroMusicPlayer.playQueue({
    tracks: [toNativeTrack(song('earlier'))],
    startIndex: 0,
    repeatMode: 'all',
    accessToken: '',
  });
  const player = openNativePlayer();
  await player.preselected();
  // Reports are ignored while the hot queue is preselected and nobody has asked for music, so the
  // earlier song doesn't appear.
  expect(player.state()).toMatchObject({ track: null, playing: false });
  player.togglePause();
  const { id } = player.queue('hot')!.tracks[0]!;
  await expect.poll(player.state).toMatchObject({ track: { id }, playing: true });
});

test('music that was paused from the notification stays paused when the user returns', async () => {
  const player = openNativePlayer();
  await player.play(song('a'));
  await VesaroMusicPlayer.pause();
  await expect.poll(() => player.state().playing).toBe(false);
  // With the state request refused, the fallback decides. It restarts only when the session shows
  // playing, which the pause has already set to false.
  native.failNext('getState');
  document.dispatchEvent(new Event('visibilitychange'));
  await rendered();
  expect(player.sent('playQueue')).toHaveLength(1);
});

test('a start without a token rejects and stops loading', async () => {
  // Undoes the sign-in from beforeEach, so that requireAccessToken rejects. The engine shows the
  // player as stopped before it passes the error on to the caller of play.
  await signOutOfPage();
  const player = openNativePlayer();
  await expect(player.play(song('a'))).rejects.toThrow('未登录');
  expect(player.state()).toMatchObject({ playing: false, loading: false });
});
