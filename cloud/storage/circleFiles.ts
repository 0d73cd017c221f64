import type { DatabaseHandle } from '../db';
import type { Objects } from './objects';

/** Removes the images of circles that no longer exist, now and whenever one is dissolved. */
export async function removeFilesOfDissolvedCircles(db: DatabaseHandle, objects: Objects): Promise<void> {
  async function removeOrphans() {
    const orphans = await db.query<{ bucket_id: string; name: string }>(`
      select bucket_id, name from storage.objects
      where bucket_id = 'post-images' and starts_with(name, 'circles/')
        and not exists (select from circles where id::text = split_part(objects.name, '/', 2))`);
    for (const { bucket_id, name } of orphans) await objects.remove(bucket_id, name);
  }
  await db.listen('dissolved_circle', () => {
    removeOrphans().catch((error) => console.error('[circle files]', error));
  });
  await removeOrphans();
}
