import { singleFlight } from '@/lib/async/singleFlight';
import type { JsonRecord } from '@/lib/values';
import { resolveBusinessUserId, restInsert, restSelect } from '@/services/api/backendRest';

/** Reading and writing the rows of the vault's tables. */

export const selectById = <Row>(table: string, id: string, select = '*'): Promise<Row | null> =>
  restSelect<Row>(table, { select, filters: { id: `eq.${id}` }, maybeSingle: true });

/** Null also when the read fails. */
export const findById = <Row>(table: string, id: string): Promise<Row | null> =>
  selectById<Row>(table, id).catch(() => null);

export async function requireProfileId(): Promise<string> {
  const profileId = await resolveBusinessUserId();
  if (!profileId) throw new Error('unauthenticated');
  return profileId;
}

export async function insertRow<Row>(table: string, row: JsonRecord): Promise<Row> {
  const inserted = await restInsert<Row>(table, row);
  if (!inserted) throw new Error('insert_returned_null');
  return inserted;
}

export interface ContentKey {
  profileId: string;
  contentHash: string;
  /** Of the file that the content was made from; looked up first. */
  sourceHash?: string | null;
}

/** A table that holds each user's content once. The returned function finds its row, or has it created. */
export function deduplicatedRows<Row>(table: string) {
  const running = new Map<string, Promise<Row>>();

  async function find({ profileId, contentHash, sourceHash }: ContentKey): Promise<Row | null> {
    const by = (column: string, hash: string) =>
      restSelect<Row>(table, {
        select: '*',
        filters: { user_id: `eq.${profileId}`, [column]: `eq.${hash}` },
        maybeSingle: true,
      });
    const bySource = sourceHash ? await by('source_content_hash', sourceHash) : null;
    return bySource ?? by('content_hash', contentHash);
  }

  return (key: ContentKey, create: () => Promise<Row>): Promise<Row> =>
    singleFlight(running, `${key.profileId}:${key.contentHash}`, async () => {
      const existing = await find(key);
      if (existing) return existing;
      try {
        return await create();
      } catch (error) {
        // The table's unique key refuses the row when another device was faster.
        const winner = await find(key).catch(() => null);
        if (winner) return winner;
        throw error;
      }
    });
}
