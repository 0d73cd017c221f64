import { afterAll, expect, it } from 'vitest';
import { openCloud } from '../../fixture';

const cloud = await openCloud();
afterAll(() => cloud.close());

it('applies the first timing that keeps the words of a song, and records every valid one', async () => {
  const account = await cloud.world.createAccount();
  const [song] = await cloud.db.query<{ id: string }>(
    "insert into music_library (publisher_id, title, duration_ms, lyrics) values ($1, 'Song', 9000, 'la') returning id",
    [account.profileId],
  );
  async function post(song_id: string | null, lrc_text: string) {
    const body = JSON.stringify({ song_id, song_title: 'Song', lrc_text, line_count: 1, source: 'free' });
    return (await cloud.request('/api/role/music-journey/beat-sync', { method: 'POST', body }, account))
      .status;
  }

  expect(await post(song!.id, 'no tags')).toBe(422);
  expect(await post(crypto.randomUUID(), '[00:01.00]la')).toBe(404);
  expect(await post(song!.id, '[00:01.00]graffiti')).toBe(200);
  expect(await post(song!.id, '[00:01.00]la')).toBe(200);
  expect(await post(song!.id, '[00:02.00]la')).toBe(200);
  expect(await post(null, '[00:01.00]practice')).toBe(200);
  expect(await cloud.db.query('select lyrics from music_library where id = $1', [song!.id])).toEqual([
    { lyrics: '[00:01.00]la' },
  ]);
  expect(
    await cloud.db.query('select id from beat_syncs where user_id = $1', [account.profileId]),
  ).toHaveLength(4);
});
