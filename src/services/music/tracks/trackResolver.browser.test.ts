/*
 * Checks how a track gets a playable URL, at three depths. The first test calls the endpoint
 * lookup directly while the simulated server returns errors. The second replaces that lookup with
 * a counting mock, so that only the resolver's request sharing and cache are measured. The third
 * runs resolver and lookup together on prepared responses.
 */
import { callsTo, librarySongs, song } from '@testing/player';
import { signInAsNewAccount, world } from '@testing/world';
import { expect, test, vi } from 'vitest';
import { publishedIdOf } from '@/player/model/beatCatcherPath';
import { resolvePlayback } from './resolvePlayback';
import { createTrackResolver } from './trackResolver';

test('after a failure the next endpoint is tried, and requests for details skip the first', async () => {
  await signInAsNewAccount();
  const [track] = await librarySongs();
  // Both paths answer 500, so the track expected below has to come from another source.
  for (const path of ['/api/desktop/music/playback/resolve', '/api/music-library/resolve']) {
    await world.addFault({ method: 'GET', path, status: 500 });
  }
  expect(await resolvePlayback(track)).toMatchObject({ id: track.id, title: track.title });
  expect(await resolvePlayback(song('unknown'), { includeMetadata: true })).toBeNull();
  // The single entry belongs to the first lookup; the one with includeMetadata adds no call here.
  const asked = await callsTo('/playback/resolve');
  expect(asked.map(({ path }) => path)).toEqual([
    `/api/desktop/music/playback/resolve?library_id=${track.id}`,
  ]);
});

test('requests are shared, and results kept until a hundred newer ones push them out', async () => {
  const fetchRow = vi.fn<typeof resolvePlayback>(async ({ id }) => ({
    id,
    audio_url: `https://audio.invalid/fresh/${id}`,
    audio_url_expires_at: new Date(Date.now() + 3_600_000).toISOString(),
    ai_file_marked: false,
    ai_skip_tail_seconds: 0,
  }));
  const { resolveTrackForPlayback } = createTrackResolver(fetchRow);
  const resolve = (id: string) => resolveTrackForPlayback(song(id, { libraryId: id }));

  await Promise.all([resolve('first'), resolve('first')]);
  // With "first" these fill the cache to exactly 100, so nothing is evicted and the next read
  // makes no request.
  for (let other = 0; other < 99; other += 1) await resolve(`other-${other}`);
  expect((await resolve('first'))?.audioUrl).toContain('/fresh/');
  expect(fetchRow).toHaveBeenCalledTimes(100);
  // The 101st entry evicts "first": reading it did not move it, because a Map keeps insertion
  // order.
  await resolve('one-too-many');
  await resolve('first');
  expect(fetchRow).toHaveBeenCalledTimes(102);
});

test('a song whose URL was renewed counts as published only with a library id', async () => {
  await signInAsNewAccount();
  await world.clearFaults();
  const path = '/api/desktop/music/playback/resolve';
  const body = { track_id: 'own', vault_item_id: 'own', audio_url: '/new.mp3' };
  await world.addFault({ method: 'GET', path, status: 200, times: 1, body });
  await world.addFault({
    method: 'GET',
    path,
    status: 200,
    times: 1,
    body: { ...body, library_id: 'public' },
  });
  // A new resolver starts with an empty cache, so both calls reach the server and use up one
  // prepared response each.
  const renewed = async () =>
    (await createTrackResolver().resolveTrackForPlayback(song('own', { vaultItemId: 'own' }), true))!;
  expect([publishedIdOf(await renewed()), publishedIdOf(await renewed())]).toEqual([undefined, 'public']);
});
