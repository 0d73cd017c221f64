import { singleFlight } from '@/lib/async/singleFlight';
import type { JsonRecord } from '@/lib/values';
import { resolveBusinessUserId, restInsert, restSelect } from '@/services/api/backendRest';

/** Reading and writing the rows of the vault's tables. */

export const selectById = <Row>(table: string, id: string, select = '*'): Promise<Row | null> =>
  restSelect<Row>(table, { select, filters: { id: `eq.${id}` }, maybeSingle: true });

/** Also null if the read fails. */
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
  /** The hash of the source file, which is looked up first. */
  sourceHash?: string | null;
}

/** For tables that store a content once per user. The returned function finds or creates its row. */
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
        // The insert fails with a unique violation if another device was faster; its row is used then.
        const winner = await find(key).catch(() => null);
        if (winner) return winner;
        throw error;
      }
    });
}
