import type { RealtimeChannel } from '@supabase/supabase-js';
import { backendClient } from './backendClient';

export interface InsertSource {
  /** Names the channel; callers with the same topic share it. */
  topic: string;
  table: string;
  /** For instance "thread_id=eq.5"; every readable row without it. */
  filter?: string;
  /** "*" also reports updates and deletions; the row of a deletion is empty. */
  event?: 'INSERT' | '*';
}

interface Listener<Row> {
  onInsert(row: Row): void;
  onJoin?(): void;
}

interface SharedChannel {
  listeners: Set<Listener<never>>;
  close(): void;
}

const open = new Map<string, SharedChannel>();
const leaving = new Map<string, Promise<unknown>>();

/**
 * Calls `onInsert` for each new row of the table that the signed-in user may read; returns a cleanup function. Callers
 * share a channel, because the client can't open a topic twice, nor while it is still leaving it. `onJoin` is called
 * whenever the channel has connected, also after a lost connection: the caller then reads the rows that it has missed.
 */
export function watchInserts<Row>(
  source: InsertSource,
  onInsert: (row: Row) => void,
  onJoin?: () => void,
): () => void {
  const { topic } = source;
  const shared = open.get(topic) ?? openChannel(source);
  open.set(topic, shared);
  // A separate object for each caller, since two may pass the same function.
  const listener: Listener<Row> = { onInsert, onJoin };
  shared.listeners.add(listener);

  return () => {
    if (!shared.listeners.delete(listener) || shared.listeners.size > 0) return;
    open.delete(topic);
    shared.close();
  };
}

function openChannel({ topic, table, filter, event = 'INSERT' }: InsertSource): SharedChannel {
  const listeners = new Set<Listener<never>>();
  let channel: RealtimeChannel | null = null;
  let closed = false;

  const join = async () => {
    await leaving.get(topic);
    // A channel that joins before the client knows the user's token never receives the user's private rows.
    await backendClient.realtime.setAuth().catch(() => {});
    if (closed) return;
    channel = backendClient
      .channel(topic)
      .on('postgres_changes', { event, schema: 'public', table, filter }, (change) => {
        for (const listener of [...listeners]) listener.onInsert(change.new as never);
      })
      .subscribe((status) => {
        if (status === 'SUBSCRIBED') for (const listener of [...listeners]) listener.onJoin?.();
      });
  };
  void join();

  return {
    listeners,
    close() {
      closed = true;
      if (!channel) return;
      const left = backendClient
        .removeChannel(channel)
        .catch(() => {})
        .finally(() => {
          if (leaving.get(topic) === left) leaving.delete(topic);
        });
      leaving.set(topic, left);
    },
  };
}
