import { failureOf } from './failures';

/** The database's code for a unique violation. */
const ROW_EXISTS = '23505';

/** Whether an insert with a client-made id failed because an earlier attempt has stored the row. */
export const isStoredAlready = (error: unknown): boolean => failureOf(error).code === ROW_EXISTS;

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
