import { refreshAccessToken } from '@/services/api/accessTokens';
import { resolveBusinessUserId, restSelect } from '@/services/api/backendRest';
import type { MemoItemMetadata } from '@/services/vault/model/vaultItem';
import { getVaultItemMetadata } from '@/services/vault/vaultItems';
import type { MemoRow } from './model/syncRules';

/** Below the backend's row limit for a reply, so that a page with fewer rows is certainly the last one. */
const PAGE_SIZE = 500;

async function fetchLiteList(profileId: string): Promise<MemoRow[]> {
  // By id, because a memo that is added between two requests moves a row that was read to the next page.
  const rows = new Map<string, MemoRow>();
  for (let offset = 0; ; offset += PAGE_SIZE) {
    const page = await restSelect<MemoRow>('creative_vault_items', {
      select: 'id,module,title,body,created_at',
      filters: { user_id: `eq.${profileId}`, module: 'in.(diary,voice)' },
      order: 'created_at.desc,id.desc',
      limit: PAGE_SIZE,
      offset,
    });
    for (const row of page) rows.set(row.id, row);
    if (page.length < PAGE_SIZE) return [...rows.values()];
  }
}

/**
 * The user's memo rows, newest first; null when there is nothing to sync with. An expired token is answered
 * with an empty list too, so an empty list is never trusted to mean "everything was deleted".
 */
export async function listMemoRows(localCount: number): Promise<MemoRow[] | null> {
  const profileId = await resolveBusinessUserId();
  if (!profileId) return null;
  console.info('[cloud-sync] userId=', profileId, 'localEntries=', localCount);

  const rows = await fetchLiteList(profileId);
  if (rows.length > 0) return rows;

  console.warn('[cloud-sync] 云端返回 0 条，尝试刷新 token 后重试...');
  if (!(await refreshAccessToken())) {
    console.warn('[cloud-sync] 无法刷新 token，本地已有=', localCount);
    return null;
  }
  console.info('[cloud-sync] token 已刷新，重试云端查询');
  const retried = await fetchLiteList(profileId);
  if (retried.length === 0) {
    console.info('[cloud-sync] 云端确认为空（token 有效），保留本地数据');
    return null;
  }
  console.info('[cloud-sync] 重试成功，云端条目=', retried.length);
  return retried;
}

/** Fetched one after another, because each contains a cover. Leaves out what can't be read. */
export async function fetchMetadataForIds(ids: Iterable<string>): Promise<Map<string, MemoItemMetadata>> {
  const found = new Map<string, MemoItemMetadata>();
  for (const id of ids) {
    try {
      const metadata = await getVaultItemMetadata(id);
      if (metadata) found.set(id, metadata);
    } catch (error) {
      console.warn('[cloud-sync] fetchMetadataForIds failed for', id, error);
    }
  }
  return found;
}
