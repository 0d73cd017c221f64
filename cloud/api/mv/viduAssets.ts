/*
 * Registers the files that video tasks refer to, from an upload or from the user's vault. Both
 * routes work out a name and a URL and end in the same helper, which adds the asset and answers
 * with the key that a task payload then carries.
 */
import type { Context } from 'hono';
import { z } from 'zod';
import type { CloudEnv, RouteModule } from '../../contract';
import { field, parseInput, readQuery } from '../../input';
import { requireOwnedRow } from '../../records/requireOwnedRow';
import { ASSUMED_SONG_MS, measureSong } from '../../records/songAudio';
import { requireVaultSong, vaultAudio } from '../../records/vaultSongs';
import { addVideoAsset, type VideoAsset } from '../../records/videoAssets';
import { requireProfile } from '../../requests';
import { formOf, saveUpload } from '../../uploads';

const importForm = z.object({ source_id: field.key });

/** The inputs of video-model tasks: uploaded, or taken from the vault. */
export const viduAssets: RouteModule = (routes, { db, objects }) => {
  async function store(
    c: Context<CloudEnv>,
    media_type: VideoAsset['media_type'],
    name: string,
    url: string,
  ) {
    // Only audio is measured, because a music video takes its length from its song. The assumed
    // length is handed over for the measurement as well.
    const song =
      media_type === 'audio' ? await measureSong(routes, url, c.get('origin'), ASSUMED_SONG_MS) : null;
    const { id } = await addVideoAsset(db, requireProfile(c), {
      media_type,
      name,
      url,
      duration_ms: song?.durationMs,
    });
    // Only an image can serve as its own preview; video and audio get an empty URL.
    return c.json({ ok: true, asset: { key: id, name, preview_url: media_type === 'image' ? url : '' } });
  }

  routes.post('/api/vidu-video/assets', async (c) => {
    // Called here for its check alone, so that nothing is saved for a request without a profile.
    // The helper calls it again to get the owner.
    requireProfile(c);
    const { media_type } = readQuery(c, { media_type: z.enum(['image', 'video', 'audio']) });
    const url = await saveUpload(c, objects, media_type);
    return store(c, media_type, (await formOf(c)).file!.name, url);
  });

  routes.post('/api/vidu-video/assets/from-vault', async (c) => {
    const owner = requireProfile(c);
    // Narrower than the upload route: a video can't be taken from the vault.
    const { media_type } = readQuery(c, { media_type: z.enum(['image', 'audio']) });
    const { source_id: id } = parseInput(importForm, (await formOf(c)).fields);
    if (media_type === 'audio') {
      const song = await requireVaultSong(db, owner, id, c.get('now'));
      return store(c, media_type, song.title, vaultAudio(song));
    }
    const image = await requireOwnedRow<{ title: string | null; image_url: string }>(
      db,
      'generated_images',
      owner,
      id,
      '图片不存在',
    );
    // An empty title gets the fallback name too, not just a null one.
    return store(c, media_type, image.title || '未命名图片', image.image_url);
  });
};
