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
}

type Orders = Partial<Record<MusicJobKind, OpenOrder>>;

const isOrder = (entry: unknown): entry is OpenOrder => asText(asRecord(entry).requestId) !== '';

/** The newest order of each kind. After a lost answer, the page sends it again when the user returns. */
const storedOrders = userRecord<Orders>({
  key: (authUid) => `vesaro_open_music_orders:${authUid}`,
  parse: (json) => Object.fromEntries(Object.entries(asRecord(json)).filter(([, order]) => isOrder(order))),
  isEmpty: (orders) => Object.keys(orders).length === 0,
});

/** Null also when the service has forgotten the order, since it would be charged again. */
export function openOrderOf(kind: MusicJobKind): OpenOrder | null {
  const order = storedOrders.read(getAuthUid())?.[kind];
  return order && isIdKnown(order.sentAt) ? order : null;
}

export const keepOrder = (authUid: string | null, order: OpenOrder): boolean =>
  storedOrders.update(authUid, (orders) => ({ ...orders, [order.kind]: order }));

/** Keeps a newer order of the same kind. */
export function dropOrder(authUid: string | null, { kind, requestId }: OpenOrder): void {
  storedOrders.update(authUid, (stored) => {
    const { [kind]: order, ...others } = stored ?? {};
    return order && order.requestId !== requestId ? { ...others, [kind]: order } : others;
  });
}
