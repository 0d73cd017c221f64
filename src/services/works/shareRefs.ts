import { storedRecord } from '@/lib/storage/storedRecord';
import { asText, isRecord } from '@/lib/values';

/** The last link that was created for a work, stored on the device so that it is reused until it expires. */
export interface ShareRef {
  shareId: string;
  targetId: string;
  /** ISO 8601. */
  expiresAt: string;
}

const MOST_KEPT = 40;

/** References by their target. */
const storedRefs = storedRecord('vesaro_wechat_share_refs_v1', (parsed) =>
  isRecord(parsed) ? (parsed as Record<string, ShareRef>) : null,
);

const expiryOf = (ref: ShareRef): number => Date.parse(asText(ref?.expiresAt));
const isAlive = (ref: ShareRef): boolean => expiryOf(ref) > Date.now();

export function readShareRef(targetId: string): ShareRef | null {
  const ref = storedRefs.read()?.[targetId];
  if (!ref) return null;
  if (isAlive(ref)) return ref;
  removeShareRef(targetId);
  return null;
}

/** Stores the reference. If there are too many, those that expire first are dropped. */
export function saveShareRef(ref: ShareRef): void {
  const kept = Object.entries({ ...storedRefs.read(), [ref.targetId]: ref })
    .filter(([, known]) => isAlive(known))
    .sort(([, a], [, b]) => expiryOf(b) - expiryOf(a))
    .slice(0, MOST_KEPT);
  storedRefs.write(Object.fromEntries(kept));
}

export function removeShareRef(targetId: string): void {
  const { [targetId]: _removed, ...others } = storedRefs.read() ?? {};
  storedRefs.write(others);
}
