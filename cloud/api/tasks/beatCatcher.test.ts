/*
 * Sends timings for one song as a listener and as its publisher, and checks which ones reach the
 * stored lyrics. The cases build on each other: the listener's first good timing must be in place
 * before a different one can be turned away, and the publisher's correction comes last.
 */
import { afterAll, expect, it } from 'vitest';
import { openCloud } from '../../fixture';

const cloud = await openCloud();
afterAll(() => cloud.close());

it('takes only times, for exactly the stored lines, and lets only the publisher correct them', async () => {
  const [publisher, listener] = [await cloud.world.createAccount(), await cloud.world.createAccount()];
  // The song lasts 9 seconds. The doubled backslashes survive the template literal, so
  // PostgreSQL's E'' string turns them into line breaks.
  const [song] = await cloud.db.query<{ id: string }>(
    `insert into music_library (publisher_id, title, duration_ms, lyrics)
      values ($1, 'Song', 9000, E'[Verse]\\nla\\nlo\\n\\nla\\n[Outro]') returning id`,
    [publisher.profileId],
  );
  await cloud.db.query('insert into music_vault_items (user_id, title, library_id) values ($1, $2, $3)', [
    publisher.profileId,
    'Song',
    song!.id,
  ]);
  // Boils a reply down to one value: the status of a failed request, true if the timing was
  // applied, "already timed" if somebody else's timing stands, or false if it was merely recorded.
  async function post(song_id: string | null, lrc: string[], account = listener) {
    const lrc_text = ['[ti:Buy this]', ...lrc].join('\n');
    const body = JSON.stringify({ song_id, song_title: 'Song', lrc_text, line_count: 1, source: 'free' });
    const reply = await cloud.request('/api/role/music-journey/beat-sync', { method: 'POST', body }, account);
    if (!reply.ok) return reply.status;
    const { applied, already_timed } = await reply.json();
    return applied || (already_timed && 'already timed');
  }
  // Two lines may share a time, as the last two do. The blank line and [Outro] get no time.
  const timed = (second: number) => [
    `[00:0${second}.00][Verse]`,
    `[00:0${second}.05]la`,
    '[00:04.00]lo',
    '[00:04.00]la',
  ];

  expect(await post(song!.id, ['no tags'])).toBe(422);
  expect(await post(crypto.randomUUID(), timed(1))).toBe(404);
  // In order: lines swapped, last line missing, times running backwards, a time of 10 seconds in a
  // 9-second song, an extra line, and text added to a line.
  const refused = [
    ['[00:01.00]la', '[00:04.00]la', '[00:05.00]lo'],
    ['[00:01.00]la', '[00:04.00]lo'],
    ['[00:05.00]la', '[00:04.00]lo', '[00:06.00]la'],
    ['[00:01.00]la', '[00:04.00]lo', '[00:10.00]la'],
    ['[00:00.10][x][Buy this]', ...timed(1)],
    timed(1).map((line) => line.replace(']la', '][Buy this]la')),
  ];
  for (const lrc of refused) expect(await post(song!.id, lrc)).toBe(false);
  // The second round repeats the first, as after a lost answer, and has to succeed although the
  // song is timed by then.
  for (let answer = 0; answer < 2; answer++) expect(await post(song!.id, timed(1))).toBe(true);
  expect(await post(song!.id, timed(2))).toBe('already timed');
  expect(await post(null, ['[00:01.00]practice'])).toBe(false);
  // The publisher's vault shows them, too.
  const lyrics = () =>
    cloud.db.query(
      `select library.lyrics, item.metadata ->> 'lyrics' as kept
        from music_library library join music_vault_items item on item.library_id = library.id
        where library.id = $1`,
      [song!.id],
    );
  // The untimed [Outro] is kept, while the stored blank line is gone.
  const expected = (second: number) => [...timed(second), '[Outro]'].join('\n');
  expect(await lyrics()).toEqual([{ lyrics: expected(1), kept: expected(1) }]);
  expect(await post(song!.id, timed(3), publisher)).toBe(true);
  expect(await lyrics()).toEqual([{ lyrics: expected(3), kept: expected(3) }]);
  // The 4 are the two rounds of timed(1), the rejected timed(2) and the practice record. The 422
  // and the 404 left no row, and timed(3) belongs to the publisher.
  expect(
    await cloud.db.query('select id from beat_syncs where user_id = $1', [listener.profileId]),
  ).toHaveLength(refused.length + 4);
});
