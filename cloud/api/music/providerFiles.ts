import { z } from 'zod';
import type { RouteModule } from '../../contract';
import { field, parseInput } from '../../input';
import { readGivenImage } from '../../media/readMedia';
import { addProviderAudio } from '../../records/providerAudio';
import { ASSUMED_SONG_MS, measureSong } from '../../records/songAudio';
import { requireVaultSong, vaultAudio } from '../../records/vaultSongs';
import { addVideoAsset } from '../../records/videoAssets';
import { requireProfile } from '../../requests';
import { formOf, saveUpload } from '../../uploads';

const uploadForm = z.object({
  purpose: z.enum(['audio', 'lyrics-video']),
  source_vault_item_id: field.key.optional(),
  source_url: field.url.default(''),
});

/** Uploads a song, or the background of a lyrics video, to the music provider. */
export const providerFiles: RouteModule = (routes, { db, objects }) => {
  routes.post('/api/mureka/files/upload', async (c) => {
    const owner = requireProfile(c);
    const { fields, file } = await formOf(c);
    const form = parseInput(uploadForm, fields);
    const isSong = form.purpose === 'audio';
    const givenUrl = file ? await saveUpload(c, objects, isSong ? 'audio' : 'image') : form.source_url;

    if (!isSong) {
      await readGivenImage(routes, givenUrl, c.get('origin'));
      const { id } = await addVideoAsset(db, owner, {
        media_type: 'image',
        name: file?.name ?? '',
        url: givenUrl,
      });
      return c.json({ ok: true, id, source_image_url: givenUrl });
    }

    const itemId = form.source_vault_item_id;
    const url = itemId ? vaultAudio(await requireVaultSong(db, owner, itemId, c.get('now'))) : givenUrl;
    const audio = await measureSong(routes, url, c.get('origin'), file ? ASSUMED_SONG_MS : 0);
    return c.json({ ok: true, id: await addProviderAudio(db, owner, audio, url) });
  });
};
