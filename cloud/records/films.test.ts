import { afterAll, expect, it } from 'vitest';
import { openCloud } from '../fixture';
import { addFilm } from './films';

const cloud = await openCloud();
afterAll(() => cloud.close());

it('takes a published song into a film only for somebody who may hear it', async () => {
  const song = await cloud.db.one<{ id: string; author: string; audio_url: string }>(
    'select id, publisher_id as author, audio_url from music_library limit 1',
  );
  const { profileId: listener } = await cloud.world.createAccount();
  const songUrl = `${cloud.world.origin}/api/music-library/${song!.id}/audio?expires=1&signature=x`;
  async function songOfFilm(profileId: string) {
    const montage = {
      ratio: '16:9',
      seconds: 5,
      timeline: [],
      transitions: [],
      subtitles: [],
      cuts: {},
      songUrl,
    };
    const url = await addFilm(cloud.db, profileId, montage);
    const [, id] = /films\/(.+)\.webm/.exec(url)!;
    return (await cloud.db.one<{ url: string }>(
      "select montage ->> 'songUrl' as url from films where id = $1",
      [id],
    ))!.url;
  }
  expect(await songOfFilm(listener)).toBe(song!.audio_url);

  await cloud.db.query("update profile_works set visibility = 'private' where target_id = $1", [song!.id]);
  await expect(songOfFilm(listener)).rejects.toMatchObject({ status: 404 });
  expect(await songOfFilm(song!.author)).toBe(song!.audio_url);
});
