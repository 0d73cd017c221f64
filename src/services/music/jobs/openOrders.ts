import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { isIdKnown } from '@/services/membership/paidRequest';
import type { MusicJobKind } from '../model/musicJob';

/** The order of a paid job that the service hasn't answered yet. */
export interface OpenOrder {
  kind: MusicJobKind;
  body: object;
  requestId: string;
  /** As `client_source` of the job. */
  source?: string;
  sentAt: number;
  /** The user has cancelled it, but the service may be working on it. */
  isWithdrawn?: boolean;
}

type Orders = Partial<Record<MusicJobKind, OpenOrder>>;

const isOrder = (entry: unknown): entry is OpenOrder => asText(asRecord(entry).requestId) !== '';

/** The newest order of each kind. After a lost answer, the page sends it again when the user returns. */
const storedOrders = userRecord<Orders>({
  key: (authUid) => `vesaro_open_music_orders:${authUid}`,
  parse: (json) => Object.fromEntries(Object.entries(asRecord(json)).filter(([, order]) => isOrder(order))),
  isEmpty: (orders) => Object.keys(orders).length === 0,
});

const newestOrder = (kind: MusicJobKind) => storedOrders.read(getAuthUid())?.[kind];

/** The service forgets an order after a while, and would charge it again. */
export function openOrderOf(kind: MusicJobKind): OpenOrder | undefined {
  const order = newestOrder(kind);
  return order && !order.isWithdrawn && isIdKnown(order.sentAt) ? order : undefined;
}

export const keepOrder = (authUid: string | null, order: OpenOrder): boolean =>
  storedOrders.update(authUid, (orders) => ({ ...orders, [order.kind]: order }));

/** Does nothing if it was answered, or a newer order of the same kind has replaced it. */
export function markWithdrawn(authUid: string | null, { kind, requestId }: OpenOrder): void {
  const order = storedOrders.read(authUid)?.[kind];
  if (order?.requestId === requestId) keepOrder(authUid, { ...order, isWithdrawn: true });
}

/**
 * Why an order that was never answered can't be sent again. It is forgotten then, so that the user is told once. Only a
 * closed page leaves a withdrawn one.
 */
export function takeLostOrder(kind: MusicJobKind): 'withdrawn' | 'outdated' | null {
  const order = newestOrder(kind);
  if (!order || openOrderOf(kind)) return null;
  dropOrder(getAuthUid(), order);
  return isIdKnown(order.sentAt) ? 'withdrawn' : 'outdated';
}

/** Keeps a newer order of the same kind. */
export function dropOrder(authUid: string | null, { kind, requestId }: OpenOrder): void {
  storedOrders.update(authUid, (stored) => {
    const { [kind]: order, ...others } = stored ?? {};
    return order && order.requestId !== requestId ? { ...others, [kind]: order } : others;
  });
}
