import type { RouteModule } from '../../contract';
import { requireProfile } from '../../requests';

const FIREPOWER_GOAL = 1000;
const FIREPOWER_PER_LIKE = 10;
const FAVORITES_GOAL = 100;

const countMarks = (interaction: string, table: string) => `(
  select count(*) from work_interactions
  where interaction_type = '${interaction}' and target_type = '${table}' and target_id = ${table}.id::text)`;

/** In the order of the journey: for each step, the rows that prove that the profile in `$1` has done it. */
const STEPS = [
  'music_vault_items where user_id = $1 and not auto_saved',
  // Every song gets a cover, but only one that its owner chose has a source type.
  "music_vault_items where user_id = $1 and metadata ->> 'cover_image_source_type' is not null",
  'beat_syncs where user_id = $1',
  "profile_works where owner_id = $1 and work_type = 'music'",
  `music_library where publisher_id = $1
    and play_count + ${FIREPOWER_PER_LIKE} * ${countMarks('like', 'music_library')} >= ${FIREPOWER_GOAL}`,
  'playlists where owner_id = $1 and kind is null',
  `playlist_library where publisher_id = $1
    and (is_featured or ${countMarks('collect', 'playlist_library')} >= ${FAVORITES_GOAL})`,
];

export const musicJourney: RouteModule = (routes, { db }) => {
  routes.get('/api/role/music-journey/progress', async (c) => {
    const { profileId } = requireProfile(c);
    const checks = STEPS.map((rows) => `exists (select from ${rows})`).join(', ');
    const steps = await db.one<{ done: boolean[] }>(`select array[${checks}] as done`, [profileId]);
    const firstOpen = steps!.done.indexOf(false);
    return c.json({ ok: true, current_task: firstOpen < 0 ? STEPS.length : firstOpen });
  });
};
