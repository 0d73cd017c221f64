/*
 * Runs the player in a browser and checks how the web engine starts, resumes, recovers, advances
 * and counts songs. Most tests move the audio element by hand through `player.audio`, then compare
 * the session's state and clock, or the list of sources that were loaded. Server trouble comes
 * from faults in the shared `world`, which is reset before each test. The last test uses a real
 * audio element instead.
 */
import { rendered } from '@testing/frames';
import { callsTo, librarySongs, openPlayer, queueOf, song } from '@testing/player';
import { signInAsNewAccount, world } from '@testing/world';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { createWebEngine } from './webEngine';

/**
 * Only sends the event; the page is never really hidden.
 */
const returnToForeground = () => document.dispatchEvent(new Event('visibilitychange'));

beforeEach(async () => {
  // Must come before `addFault`, because it would remove the new fault too.
  await world.clearFaults();
  // Counted plays would reorder the charts, which all tests share.
  await world.addFault({
    method: 'POST',
    path: '/api/music-library/*/play',
    status: 200,
    body: { ok: true },
  });
  // `callsTo` would otherwise also find the reports of earlier tests.
  await world.forgetCalls();
  await signInAsNewAccount();
});

test('the loaded song resumes from its position, another one starts at 0', async () => {
  const player = openPlayer();
  await player.play(song('a'));
  player.audio.playTo(40);
  player.togglePause();
  // The pause has set `playing` to false and no start was refused, so the return must not resume
  // the song.
  returnToForeground();
  expect(player.state().playing).toBe(false);

  await player.play(song('a'));
  expect(player.audio).toMatchObject({ currentTime: 40, paused: false });
  await player.play(song('b'));
  expect(player.clock()).toEqual({ currentTime: 0, duration: 120 });
  // Songs that are played singly collect in one queue, so b stands at index 1, behind a.
  expect(player.state()).toMatchObject({ activeQueueId: '__trial__', queueIndex: 1, playing: true });
});

test('a song whose URL may have expired still continues when it is started again', async () => {
  const player = openPlayer();
  const [track] = await librarySongs();
  await player.play(track);
  player.audio.playTo(34);
  // `canContinue` looks at the id, the element and the end of the song, not at the age of the URL.
  // A fresh start would go back to 0.
  await player.play(track);
  expect(player.audio).toMatchObject({ currentTime: 34, paused: false });
});

test.each([false, true])(
  'without a connection a song waits at its position (paused: %s)',
  async (isPaused) => {
    const player = openPlayer();
    const [track] = await librarySongs();
    // Cut before the start: otherwise the song would recover with the answer to the renewal that the start requests.
    await world.addFault({ path: '/api', cut: true });
    await player.play(track);
    player.audio.playTo(50);
    player.audio.fail();
    await expect.poll(player.state).toMatchObject({ isUnreachable: true, loading: true, playing: false });
    // Pausing while the song waits withdraws the wish to play, so the return to the foreground
    // must not load anything.
    if (isPaused) player.togglePause();
    await world.clearFaults();
    // Counted only now, because the attempts so far may have added sources.
    const loads = player.audio.sources.length;
    returnToForeground();
    await rendered();
    expect(player.audio.sources).toHaveLength(isPaused ? loads : loads + 1);
    expect(player.state()).toMatchObject({ playing: !isPaused, isUnreachable: false });
    // The element still has its error, so resuming means a restart from the session's clock, which
    // has kept the 50 seconds.
    if (isPaused) player.togglePause();
    expect(player.audio).toMatchObject({ currentTime: 50, paused: false });
  },
);

test('a slow seek shows its target until the sound is there', async () => {
  const player = openPlayer();
  await player.play(song('a'));
  player.audio.playTo(6);
  player.seek(0.5);
  // While this is set, time updates are ignored. The 7 below therefore doesn't replace the target,
  // 0.5 * 120 = 60.
  player.audio.seeking = true;
  player.audio.playTo(7);
  expect(player.clock().currentTime).toBe(60);
  player.audio.seeking = false;
  player.audio.playTo(60.2);
  expect(player.clock().currentTime).toBe(60.2);
});

test('another sound pauses the music, and is paused by it', async () => {
  const player = openPlayer();
  await player.play(song('a'));
  await expect.poll(player.state).toMatchObject({ playing: true, loading: false });
  const video = { pause: vi.fn() };
  takeAudioFocus(video);
  expect(player.audio.paused).toBe(true);
  // The song was paused from outside and not refused by the browser, so it stays paused.
  returnToForeground();
  await rendered();
  expect(player.state().playing).toBe(false);

  player.togglePause();
  await expect.poll(() => video.pause).toHaveBeenCalledOnce();
  expect(player.state().playing).toBe(true);
});

test('a queue advances at a tail cut and at the end, once each, and wraps around', async () => {
  const player = openPlayer();
  await player.playPlaylist(queueOf('mix', song('a', { aiSkipTailSeconds: 5 }), song('b')));
  // The cut is at 120 - 5 = 115 seconds, so 114.9 must not advance yet.
  player.audio.playTo(114.9);
  expect(player.state().track?.id).toBe('a');
  player.audio.playTo(115);
  expect(player.state()).toMatchObject({ track: { id: 'b' }, playing: true });

  // Leaves 0.1 seconds, which is within the margin of 0.25 for a stalled end, so the return to the
  // foreground finishes the song.
  player.audio.currentTime = 119.9;
  returnToForeground();
  // A late event for the end that was just handled. The new song has reset `finished`, so only the
  // check of `audio.ended` stops a second step, which would lead back to b.
  player.audio.dispatchEvent(new Event('ended'));
  expect(player.state()).toMatchObject({ track: { id: 'a' }, queueIndex: 0, playing: true });
});

test('a queue with one song starts again after its tail cut, and when it is skipped', async () => {
  const player = openPlayer();
  await player.play(song('a', { aiSkipTailSeconds: 5 }));
  for (const end of [() => player.audio.playTo(115), player.next, player.prev]) {
    // Moves away from 0 first, as the check below would otherwise pass without a restart.
    player.audio.playTo(30);
    end();
    expect(player.audio).toMatchObject({ currentTime: 0, paused: false });
  }
});

test('a play counts from 30 %, once for each play-through', async () => {
  const player = openPlayer();
  // The counter ignores songs without a `libraryId`.
  const [track] = await librarySongs();
  player.setRepeatMode('one');
  await player.play(track);
  // 30 % of 120 seconds is 36: the 35 is too early, the 36 counts, and the 50 finds the play
  // already counted.
  for (const seconds of [35, 36, 50]) player.audio.playTo(seconds);
  // With repeat mode "one" the end begins a new play-through, so the 37 below counts again.
  player.audio.finish();
  expect(player.audio).toMatchObject({ currentTime: 0, paused: false });
  player.audio.playTo(37);

  const reported = async () => (await callsTo(`${track.id}/play`)).map(({ json }) => json);
  await expect.poll(reported).toHaveLength(2);
  const report = { duration_ms: 120_000, queue_id: '__trial__', repeat_mode: 'one' };
  expect(await reported()).toContainEqual(expect.objectContaining({ ...report, played_ms: 36_000 }));
  expect(await reported()).toContainEqual(expect.objectContaining({ ...report, played_ms: 37_000 }));
});

test('a broken song is retried three times from its position, then the player stops and stays usable', async () => {
  const player = openPlayer();
  await player.play(song('broken'));
  // Recoveries start at 20 from here on. The position never passes 21, so the count of failures
  // isn't reset between them.
  player.audio.playTo(20);
  for (const loads of [2, 3, 4]) {
    player.audio.fail();
    // The same failure reported twice must lead to one new load only.
    player.audio.fail();
    await expect.poll(() => player.audio.sources).toHaveLength(loads);
    expect(player.audio.currentTime).toBe(20);
  }
  // The three recoveries are used up, so the sources stay at 4: the first load and three retries.
  player.audio.fail();
  await rendered();
  expect(player.state()).toMatchObject({ playing: false, loading: false });
  expect(player.audio.sources).toHaveLength(4);

  player.togglePause();
  expect(player.audio.sources).toHaveLength(5);
  expect(player.state().playing).toBe(true);
});

test('a song that is gone is named and skipped, in the direction of the skip', async () => {
  const player = openPlayer();
  // Without a URL the engine has to ask the server, which doesn't know this random id either.
  const gone = song('gone', { audioUrl: '', libraryId: crypto.randomUUID() });
  await player.playPlaylist(queueOf('mix', song('a'), song('b'), gone, song('d')), 1);
  player.next();
  await expect.poll(player.state).toMatchObject({ track: { id: 'd' }, playing: true });
  await expect.element(page.getByText('无法播放《gone》')).toBeVisible();
  // Going back from d must pass over the missing song again and reach b, not bounce forward to d.
  player.prev();
  await expect.poll(player.state).toMatchObject({ track: { id: 'b' }, playing: true });
});

test('a queue whose songs are all gone is tried once, without a message for each song', async () => {
  const player = openPlayer();
  const gone = [1, 2, 3].map((id) => song(`gone ${id}`, { audioUrl: '', libraryId: crypto.randomUUID() }));
  // The engine reads this mode only when a song ends. Songs that never start don't get there, so
  // the mode must not hold the queue at the first one.
  player.setRepeatMode('one');
  await player.playPlaylist(queueOf('mix', ...gone));
  await expect.poll(player.state).toMatchObject({ track: { id: 'gone 3' }, loading: false });
  // Gives a wrong second round through the queue time to show.
  await rendered();
  expect(player.state()).toMatchObject({ track: { id: 'gone 3' }, playing: false, loading: false });
  expect(page.getByText('无法播放《gone 3》').elements()).toEqual([]);
});

test('a song that the browser refuses to play in the background continues when the user returns', async () => {
  const player = openPlayer();
  await player.play(song('a'));
  const refusal = new DOMException('', 'NotAllowedError');
  // Rejects only the next call, which is the one that the recovery makes after loading the song
  // again.
  vi.spyOn(player.audio, 'play').mockRejectedValueOnce(refusal);
  player.audio.fail();
  await expect.poll(() => player.audio.sources).toHaveLength(2);
  await expect.poll(player.state).toMatchObject({ playing: false, loading: false });
  returnToForeground();
  expect(player.state().playing).toBe(true);

  // A call pauses the music without asking.
  player.audio.pause();
  // The successful start has cleared `refused`, so this return no longer resumes the song.
  returnToForeground();
  expect(player.state().playing).toBe(false);
});

test('of ten quick starts without URLs, only the last one is played', async () => {
  const player = openPlayer();
  const tracks = (await librarySongs()).slice(0, 10);
  // Not awaited, so that the starts overlap while each one needs a URL from the server.
  for (const track of tracks) void player.play({ ...track, audioUrl: '' });
  await expect.poll(() => player.state().playing).toBe(true);
  await expect
    .poll(() => player.queue('trial')?.tracks.every((track) => track.profileWorkResolved))
    .toBe(true);
  // Answers to superseded starts fail their guard and load nothing, which leaves the tenth song as
  // the only source.
  expect(player.audio.sources).toEqual([expect.stringContaining(tracks[9]!.id)]);
  expect(player.state().track?.id).toBe(tracks[9]!.id);
});

test('a song without any URL stops loading', async () => {
  const player = openPlayer();
  await player.play(song('gone', { audioUrl: '', libraryId: crypto.randomUUID() }));
  await expect.poll(() => player.state().loading).toBe(false);
  // The element was released and never given a source.
  expect(player.audio.sources).toEqual([]);
});

test('a real element plays a song whose signed URL has expired', async () => {
  const [track] = await librarySongs();
  await world.advanceClock(2 * 3_600_000);
  await signInAsNewAccount();
  // Proves that the old URL is refused, so that sound can only come from a renewed one.
  expect((await fetch(track.audioUrl)).status).toBe(403);

  // Browsers only play audio after a user gesture.
  await userEvent.click(document.documentElement);
  const player = openPlayer({ engine: createWebEngine });
  await player.play(track);
  await expect.poll(() => player.clock().currentTime).toBeGreaterThan(0);
  expect(player.state().track?.audioUrl).not.toBe(track.audioUrl);
});
