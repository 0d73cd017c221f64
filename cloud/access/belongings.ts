/*
 * Fills the database with private things of one account, linked to one another by real ids, and
 * returns those ids for the access rules. Free texts mostly hold `SECRET`, so a leak can be found
 * by searching a reply for one string. Rows are inserted parent first, because later ones refer to
 * the ids of earlier ones. They go straight into the tables instead of through the API, and a
 * friend takes the part of the other person where a circle or chat needs one.
 */
import type { Queries } from '../contract';
import type { TestAccount } from '../controls/client';
import { coverUrl, tuneUrl } from '../media/urls';

/** Part of every text that its owner has shared with nobody. */
export const SECRET = 'for-my-eyes-only';

const HOUR_MS = 3600_000;

/**
 * Follows the returned object, so a new id there is at once available to the rules and checked by
 * the compiler.
 */
export type Belongings = Awaited<ReturnType<typeof createBelongings>>;

/** Creates private data of every kind for the owner, shared with nobody but the friend. Returns the ids. */
export async function createBelongings(rows: Queries, owner: TestAccount, friend: TestAccount) {
  // Column names become part of the SQL, while values go as parameters: `{ user_id, title }` gives
  // `(user_id,title) values ($1,$2)`. Since it returns `*` and not `id`, it also accepts a table
  // without an `id` column; the result is then undefined and must not be used.
  async function insert(table: string, values: Record<string, unknown>): Promise<string> {
    const columns = Object.keys(values);
    const row = await rows.one<{ id: string }>(
      `insert into ${table} (${columns.join()}) values (${columns.map((_, index) => `$${index + 1}`).join()}) returning *`,
      Object.values(values),
    );
    return row!.id;
  }

  // Rows refer to the account by its profile id, but storage folders use the id of the session's
  // user. Don't swap the two.
  const profile = owner.profileId;
  const user_id = profile;
  const folder = owner.session.user.id;
  const [now, soon] = [new Date(), new Date(Date.now() + HOUR_MS)];
  const audio_url = tuneUrl('access', 10);
  const image_url = coverUrl('access');
  await rows.query('update user_profiles set phone_number = $2 where id = $1', [profile, SECRET]);

  // Leaves the row alone if the account already has one.
  await rows.query(
    'insert into membership_accounts (profile_id, grid_used_units) values ($1, 5000) on conflict do nothing',
    [profile],
  );

  const job = (kind: string, input: object = {}) =>
    insert('jobs', { user_id, kind, input: { title: SECRET, ...input }, started_at: now, due_at: soon });
  // The given metadata is spread last, so a song can add fields or replace the defaults.
  const vaultSong = (metadata: object) =>
    insert('music_vault_items', {
      user_id,
      title: SECRET,
      metadata: { audio_url, lyrics: SECRET, ...metadata },
    });
  const hiddenWork = (work_type: string, source_id: string) =>
    insert('profile_works', {
      owner_id: profile,
      work_type,
      source_id,
      title: SECRET,
      visibility: 'private',
    });

  const song = await vaultSong({});
  // Shared by a processed and a mixed song, so the calls that fetch either kind of result can be
  // tried with the same id.
  const requestId = crypto.randomUUID();
  const separation = await job('stem_separation', { files: [] });
  await vaultSong({ operation: 'process', client_request_id: requestId });
  await vaultSong({ operation: 'mix', client_request_id: requestId, mastering: { preset_key: 'original' } });
  // The hash is the id of the separation job above, which ties the imported song to that job.
  await vaultSong({ operation: 'stem_import', mvsep_hash: separation });
  const librarySong = await insert('music_library', {
    publisher_id: profile,
    title: SECRET,
    lyrics: SECRET,
    audio_url,
    duration_ms: 10_000,
  });
  // Publishes the library song as a private work; the comment thread and the share link below
  // refer to this work.
  const work = await hiddenWork('music', librarySong);
  const libraryPlaylist = await insert('playlist_library', { publisher_id: profile, name: SECRET });
  const playlist = await insert('playlists', { owner_id: profile, name: SECRET });
  await insert('playlist_songs', { playlist_id: playlist, vault_item_id: song });
  await insert('trial_tracks', { user_id, ids: [song], track: { id: song, title: SECRET } });

  const thread = await insert('comment_threads', {
    thread_type: 'profile_work',
    thread_key: work,
    title: SECRET,
  });
  const comment = await insert('thread_comments', { thread_id: thread, author_id: profile, body: SECRET });
  await insert('thread_comment_likes', { comment_id: comment, user_id });

  // The storage key matches the name of the objects stored near the end, so the asset has real
  // bytes behind it.
  const image_asset_id = await insert('vault_image_assets', {
    user_id,
    storage_key: `${folder}/file`,
    content_hash: SECRET,
  });
  await insert('vault_audio_assets', { user_id, storage_key: `${folder}/file`, content_hash: SECRET });
  await insert('vault_text_notes', { user_id, body: SECRET, content_hash: SECRET, char_count: 1 });
  await insert('vault_image_crops', {
    user_id,
    image_asset_id,
    polygon_points: '[]',
    img_width: 1,
    img_height: 1,
  });
  await insert('vault_canvas_images', { user_id, image_asset_id });
  const group_id = await insert('vault_image_groups', { user_id, name: SECRET });
  await insert('vault_image_group_items', { group_id, image_asset_id });
  await insert('vault_particle_presets', { user_id, name: SECRET });
  await insert('discover_module_user_preferences', { user_id, module_key: 'm1' });

  // Only the announcement is marked. The circle's name isn't, so a reply that shows the name
  // doesn't count as a leak.
  const circle = await insert('circles', {
    creator_id: profile,
    name: 'Night owls',
    visibility: 'private',
    announcement: SECRET,
  });
  await insert('circle_members', { circle_id: circle, user_id, role: 'pathfinder' });
  // Gives the owner a member other than themselves, needed for the call that removes one.
  await insert('circle_members', { circle_id: circle, user_id: friend.profileId });
  const circlePost = await insert('user_posts', {
    author_id: profile,
    circle_id: circle,
    circle_visibility: 'circle_only',
    body: SECRET,
  });
  const post_id = await insert('user_posts', { author_id: profile, visibility: 'private', body: SECRET });
  await insert('post_media', { post_id, public_url: SECRET });
  await insert('proposal_contributions', {
    post_id,
    user_id,
    contribution_type: 'work',
    work_message: SECRET,
  });
  // On a private post, so that accounts that can't see the post must not see this mark either.
  await insert('post_likes', { post_id, user_id });
  await insert('post_collections', { post_id, user_id });
  // The comment is inserted first, while the argument is evaluated, and its id then goes into the
  // like.
  await insert('comment_likes', {
    comment_id: await insert('post_comments', { post_id, author_id: profile, body: SECRET }),
    user_id,
  });

  // Uses the database's own function, which apps may not call, instead of inserting a thread by
  // hand.
  const chat = (await rows.one<{ id: string }>('select direct_thread_between($1, $2) as id', [
    profile,
    friend.profileId,
  ]))!.id;
  await insert('chat_messages', { thread_id: chat, sender_id: friend.profileId, body: SECRET });
  await insert('profile_direct_chat_promotions', { profile_id: profile, other_profile_id: friend.profileId });
  // The procedure rule for the same category sends a read time in the year 2100, so a cursor moved
  // by a stranger would differ from this one.
  await insert('profile_message_read_cursors', {
    profile_id: profile,
    message_category: 'follow',
    read_at: now,
  });

  const project = await insert('mv_projects', { user_id, name: SECRET, description: SECRET });
  const branch = await insert('mv_branches', {
    project_id: project,
    ordinal: 1,
    script_id: 'script_1',
    script: { title: SECRET },
  });

  // Asks the database for the buckets, so a new one gets its object without a change here. The
  // bytes are the secret itself despite the image type, which lets tests compare the body
  // directly.
  for (const { id } of await rows.query<{ id: string }>('select id from storage.buckets')) {
    await insert('storage.objects', {
      bucket_id: id,
      name: `${folder}/file`,
      owner: folder,
      content_type: 'image/png',
      bytes: Buffer.from(SECRET),
    });
  }

  // The remaining inserts run one after another, from top to bottom, as the object is built. Where
  // a row needs a job, the inner `await` creates the job first. The queue and the provider audio
  // get fixed ids, which are therefore the same for each owner.
  return {
    profile,
    friend: friend.profileId,
    folder,
    audioUrl: audio_url,
    song,
    requestId,
    separation,
    librarySong,
    work,
    libraryPlaylist,
    playlist,
    circle,
    circlePost,
    post: post_id,
    chat,
    project,
    branch,
    uploadedImage: image_asset_id,
    playlistWork: await hiddenWork('playlist', libraryPlaylist),
    stemGroup: await vaultSong({ type: 'stem_group' }),
    queue: await insert('player_queues', { user_id, id: 'queue', name: SECRET, tracks: '[]' }),
    providerAudio: await insert('provider_audio', { user_id, id: 'audio', duration_ms: 10_000 }),
    videoAsset: await insert('video_assets', { user_id, media_type: 'image', name: SECRET, url: image_url }),
    image: await insert('generated_images', { user_id, title: SECRET, image_url, status: 'saved' }),
    mv: await insert('mv_vault_items', { user_id, category: 'mv_works', title: SECRET, video_url: SECRET }),
    memo: await insert('creative_vault_items', { user_id, module: 'diary', body: SECRET }),
    conversation: await insert('role_conversations', { user_id }),
    joinRequest: await insert('circle_join_requests', {
      circle_id: circle,
      user_id: friend.profileId,
      message: SECRET,
    }),
    shareLink: await insert('share_links', {
      profile_id: profile,
      work_id: work,
      scene: 'copy',
      idempotency_key: SECRET,
      expires_at: soon,
    }),
    musicJob: await job('music.lyrics'),
    imageBatch: await job('image-batch'),
    analysis: await job('mv-audio-analysis'),
    clipTask: await insert('mv_video_tasks', {
      user_id,
      branch_id: branch,
      job_id: await job('mv-clip'),
      kind: 'clip',
    }),
    viduTask: await insert('vidu_tasks', {
      user_id,
      job_id: await job('vidu-task', { settings: { title: SECRET } }),
    }),
  };
}
