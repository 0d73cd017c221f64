/*
 * Loads the vault's lists of songs and images page by page and brings both into one row shape. The
 * caller supplies the function that sends the request, so this code only builds the path and reads
 * the reply. The small helpers at the end work on the finished rows.
 */
import { asList, asRecord, asText, isRecord, type JsonRecord, trimmedText } from '@/lib/values';

const PAGE_SIZE = 24;
/**
 * Each path ends in "?" or "&", since the page is appended directly, as in
 * "/api/role/image/list?scope=all&page=2&page_size=24".
 */
const LIST_PATHS = { music: '/api/role/music/list?', image: '/api/role/image/list?scope=all&' };

export type VaultListItem = {
  id: string;
  title: string;
  created_at: string;
  image_url: string;
  metadata: JsonRecord;
};

export const vaultListItems = (reply: JsonRecord): VaultListItem[] =>
  asList(reply.items)
    .filter(isRecord)
    .map((item) => ({
      id: String(item.id ?? ''),
      title: asText(item.title),
      created_at: asText(item.created_at),
      image_url: asText(item.image_url),
      metadata: asRecord(item.metadata),
    }));

/**
 * One page of the user's songs or generated images; `request` contains the caller's token and error policy.
 */
export async function fetchVaultPage(
  list: keyof typeof LIST_PATHS,
  page: number,
  request: (path: string) => Promise<JsonRecord>,
): Promise<{ rows: VaultListItem[]; hasMore: boolean }> {
  const reply = await request(`${LIST_PATHS[list]}page=${page}&page_size=${PAGE_SIZE}`);
  const rows = vaultListItems(reply);
  // Without the server's flag, a full page means that there may be more: 24 rows give true, 23
  // give false.
  return { rows, hasMore: typeof reply.has_more === 'boolean' ? reply.has_more : rows.length === PAGE_SIZE };
}

export const itemStatus = ({ metadata }: VaultListItem): string =>
  asText(metadata.status).trim().toLowerCase();

/** Older items have no status. */
export const isKeptItem = (item: VaultListItem): boolean => ['', 'saved', 'ready'].includes(itemStatus(item));

export const itemImageUrl = (item: VaultListItem): string =>
  trimmedText(item.metadata.image_url) ?? item.image_url.trim();
