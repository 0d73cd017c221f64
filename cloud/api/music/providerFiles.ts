import { z } from 'zod';
import type { Family } from '../../contract';
import { field, parseInput } from '../../input';
import { ownRow } from '../../records/ownRow';
import { addProviderAudio } from '../../records/providerAudio';
import { measureSong } from '../../records/songAudio';
import { type VaultSong, vaultAudio } from '../../records/vaultSongs';
import { requireProfile } from '../../requests';

const uploadForm = z.object({
  purpose: z.literal('audio'),
  source_vault_item_id: field.key.optional(),
  source_url: field.url.default(''),
});

export const providerFiles: Family = (routes, { db }) => {
  routes.post('/api/mureka/files/upload', async (c) => {
    const owner = requireProfile(c);
    const form = parseInput(uploadForm, await c.req.parseBody().catch(() => null));
    const itemId = form.source_vault_item_id;
    const url = itemId
      ? vaultAudio(await ownRow<VaultSong>(db, 'music_vault_items', owner, itemId, '歌曲不存在'))
      : form.source_url;
    const audio = await measureSong(routes, url, c.get('origin'), 0);
    return c.json({ ok: true, id: await addProviderAudio(db, owner, audio) });
  });
};
