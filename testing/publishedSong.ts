import { listVaultMusic, publishVaultMusic } from '@/services/vault/musicVault';
import type { TestAccount } from '../cloud/controls/client';
import { world } from './world';

/**
 * Publishes a song of the signed-in account, and returns its library id. Tests count likes on it, because others like
 * the songs of the charts at the same time.
 */
export async function publishNewSong(account: TestAccount): Promise<string> {
  await world.fillVault(account);
  const song = (await listVaultMusic()).find(({ title }) => title === '山谷回声')!;
  return (await publishVaultMusic(song.id, '')).libraryId;
}
