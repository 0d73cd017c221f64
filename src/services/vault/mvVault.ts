import { asList, isRecord } from '@/lib/values';
import { apiJson } from '@/services/api/apiRequest';
import { type MvVaultCategory, type MvVaultItem, mvVideoUrl, normalizeMvVaultItem } from './model/mvItem';
import { VAULT_REQUEST } from './vaultRequest';

/** The signed-in user's MVs or clips, without those that have no video. */
export async function listVaultMvs(category: MvVaultCategory, signal?: AbortSignal): Promise<MvVaultItem[]> {
  const { items } = await apiJson(
    `/api/mv-video-generation/vault?category=${category}`,
    { signal },
    VAULT_REQUEST,
  );
  return asList(items).filter(isRecord).map(normalizeMvVaultItem).filter(mvVideoUrl);
}
