import { asList, isRecord } from '@/lib/values';
import { fetchApiJson } from '@/services/api/bffFetch';
import { type MvVaultCategory, type MvVaultItem, mvVideoUrl, normalizeMvVaultItem } from './model/mvItem';

/** The signed-in user's MVs or clips, without those that have no video. */
export async function listVaultMvs(category: MvVaultCategory, signal?: AbortSignal): Promise<MvVaultItem[]> {
  const { items } = await fetchApiJson(`/api/mv-video-generation/vault?category=${category}`, { signal });
  return asList(items).filter(isRecord).map(normalizeMvVaultItem).filter(mvVideoUrl);
}
