import type { Database } from '../contract';
import { seedAds } from './ads';
import { seedAgreements } from './agreements';
import { seedComments } from './comments';
import { seedCommunity } from './community/seedCommunity';
import { seedModules } from './modules';
import { seedPeople } from './people';
import { seedPlaylists } from './playlists';
import type { Seed } from './seed';
import { seedSongs } from './songs';
import { seedTexts } from './texts';
import { seedToggles } from './toggles';
import { seedUpdates } from './updates';
import { seedWorks } from './works';

const seeds: Seed[] = [
  seedAgreements,
  seedToggles,
  seedModules,
  seedAds,
  seedUpdates,
  seedTexts,
  seedPeople,
  seedSongs,
  seedPlaylists,
  seedWorks,
  seedComments,
  seedCommunity,
];

/** Fills an empty database with the content that a new user finds. */
export async function seedOnce(db: Database): Promise<void> {
  await db.transaction(async (rows) => {
    if (await rows.one('select slug from app_agreements limit 1')) return;
    for (const seed of seeds) await seed(rows);
  });
}
