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

/** The service forgets an order after a while, and would charge it again. */
function isOpen(entry: unknown): entry is OpenOrder {
  const { requestId, sentAt } = asRecord(entry);
  return asText(requestId) !== '' && isIdKnown(sentAt);
}

/** The newest order of each kind. After a lost answer, the page sends it again when the user returns. */
const storedOrders = userRecord<Orders>({
  key: (authUid) => `vesaro_open_music_orders:${authUid}`,
  parse: (json) => Object.fromEntries(Object.entries(asRecord(json)).filter(([, order]) => isOpen(order))),
  isEmpty: (orders) => Object.keys(orders).length === 0,
});

export const openOrderOf = (kind: MusicJobKind): OpenOrder | undefined =>
  storedOrders.read(getAuthUid())?.[kind];

export const keepOrder = (authUid: string | null, order: OpenOrder): boolean =>
  storedOrders.update(authUid, (orders) => ({ ...orders, [order.kind]: order }));

/** Does nothing if it was answered, or a newer order of the same kind has replaced it. */
export function markWithdrawn(authUid: string | null, { kind, requestId }: OpenOrder): void {
  const order = storedOrders.read(authUid)?.[kind];
  if (order?.requestId === requestId) keepOrder(authUid, { ...order, isWithdrawn: true });
}

/** Whether the page was closed before the service had answered a cancelled order. True once, so that the user is told. */
export function takeWithdrawnOrder(kind: MusicJobKind): boolean {
  const order = openOrderOf(kind);
  if (!order?.isWithdrawn) return false;
  dropOrder(getAuthUid(), order);
  return true;
}

/** Keeps a newer order of the same kind. */
export function dropOrder(authUid: string | null, { kind, requestId }: OpenOrder): void {
  storedOrders.update(authUid, (stored) => {
    const { [kind]: order, ...others } = stored ?? {};
    return order && order.requestId !== requestId ? { ...others, [kind]: order } : others;
  });
}
