import { AsyncResource } from 'node:async_hooks';
import type { PGlite } from '@electric-sql/pglite';

/** A committed change of a published table; rows have their JSON form. */
export interface RowChange {
  table: string;
  kind: 'INSERT' | 'UPDATE' | 'DELETE';
  newRow: Record<string, unknown> | null;
  oldRow: Record<string, unknown> | null;
  changedAt: string;
}

/** Passes the changes that the tables' triggers log to the listeners, in order. */
export async function watchChanges(pg: PGlite) {
  const listeners = new Set<(change: RowChange) => void>();
  let delivery = Promise.resolve();

  const deliver = async () => {
    const { rows } = await pg.query<RowChange>(`
      with taken as (delete from changes.log returning *)
      select table_name as table, kind, new_row as "newRow", old_row as "oldRow",
        to_json(changed_at) #>> '{}' as "changedAt"
      from taken order by id`);
    for (const change of rows) for (const listener of listeners) listener(change);
  };
  // The notification arrives in the async context of its transaction, which the listeners must not inherit.
  const notice = AsyncResource.bind(() => {
    delivery = delivery.then(deliver).catch((error) => console.error('[changes]', error));
  });
  const stop = await pg.listen('changes', notice);

  return {
    listen(listener: (change: RowChange) => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    async stop() {
      await stop();
      await delivery;
    },
  };
}
