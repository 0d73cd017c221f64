import { randomUuid } from '@/lib/crypto/randomUuid';
import { failureOf, repeatIfCut } from './failures';

/** The database's code for a row that a unique rule forbids. */
const ROW_EXISTS = '23505';

/** For an insert under a client-made id: an earlier attempt has stored the row. */
export const isStoredAlready = (error: unknown): boolean => failureOf(error).code === ROW_EXISTS;

export type SendOnce = <Result>(content: unknown, write: (id: string) => Promise<Result>) => Promise<Result>;

/**
 * For texts that must not be stored twice: the same content goes out under the same client-made id until it has
 * arrived, also when the user sends it again.
 */
export function onceSender(): SendOnce {
  let unanswered: { content: string; id: string } | null = null;
  return async (content, write) => {
    const key = JSON.stringify(content);
    if (unanswered?.content !== key) unanswered = { content: key, id: randomUuid() };
    const { id } = unanswered;
    const result = await repeatIfCut(() => write(id));
    if (unanswered?.id === id) unanswered = null;
    return result;
  };
}

/** The inserted row, or the one that an earlier attempt with this id has stored. */
export async function insertOnce<Row>(
  insert: PromiseLike<{ data: Row }>,
  readStored: () => PromiseLike<{ data: Row }>,
): Promise<Row> {
  try {
    return (await insert).data;
  } catch (error) {
    if (!isStoredAlready(error)) throw error;
    return (await readStored()).data;
  }
}
