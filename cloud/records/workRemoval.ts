import type { Queries } from '../contract';

/** Deletes a work with everything that depends on it, including other users' copies. */
export async function removeWork(rows: Queries, id: string): Promise<void> {
  const removed = await rows.one<{ owner_id: string; target_type: string; target_id: string }>(
    'delete from profile_works where id = $1 returning owner_id, target_type, target_id',
    [id],
  );
  const { owner_id: owner, target_type: type, target_id: target } = removed!;
  if (type === 'music_library') {
    await rows.query('delete from music_vault_items where auto_saved and library_id::text = $1', [target]);
    await rows.query('delete from music_library where id::text = $1 and publisher_id = $2', [target, owner]);
  } else if (type === 'playlist_library') {
    await rows.query('delete from playlist_library where id::text = $1 and publisher_id = $2', [
      target,
      owner,
    ]);
  }
  await rows.query(
    `update generated_images set metadata = metadata - 'published' - 'profile_work_id'
      where user_id = $1 and metadata ->> 'profile_work_id' = $2`,
    [owner, id],
  );
  await rows.query('delete from work_interactions where target_type = $1 and target_id = $2', [type, target]);
  await rows.query(
    "delete from comment_threads where thread_key in ($1, $2) and thread_type in ('song', 'profile_work')",
    [id, target],
  );
}
