/*
 * Keeps preview clips in IndexedDB, limited by age, number and total size. Each operation runs in
 * one transaction, whose callbacks do the work and leave their result in a local variable that is
 * read after the transaction has ended. Writing also prunes, across all accounts, while reading
 * removes just the record it finds outdated.
 */
import { clamp } from '@/lib/numbers';
import { localDatabase } from '@/lib/storage/indexedDb';
import type { MvPreviewDescriptor } from './descriptor';

const STORE = 'clips';
const ACCOUNT_INDEX = 'accountId';
const MEGABYTE = 1024 * 1024;
const MOST_CLIPS = 64;
const MIN_BUDGET_BYTES = 64 * MEGABYTE;
const MAX_BUDGET_BYTES = 512 * MEGABYTE;
const QUOTA_SHARE = 0.2;
const MAX_AGE_MS = 30 * 24 * 60 * 60 * 1000;

interface MvPreviewClipRecord extends MvPreviewDescriptor {
  blob: Blob;
  savedAt: number;
  lastAccessedAt: number;
}

const database = localDatabase({
  name: 'vesaro-mv-video-preview',
  version: 2,
  upgrade(db) {
    // The first version stored no revision, so its clips may be outdated.
    if (db.objectStoreNames.contains(STORE)) db.deleteObjectStore(STORE);
    db.createObjectStore(STORE, { keyPath: 'cacheKey' }).createIndex(ACCOUNT_INDEX, ACCOUNT_INDEX);
  },
});

/**
 * Counts from the time of saving, which reading doesn't renew, so even a clip in constant use
 * expires after 30 days.
 */
const isTooOld = ({ savedAt }: MvPreviewClipRecord, now: number): boolean => now - savedAt > MAX_AGE_MS;

/**
 * Returns the clip and updates its time of last use. Null if there is none; an outdated record is removed.
 */
export async function readMvPreviewClip(descriptor: MvPreviewDescriptor): Promise<Blob | null> {
  let found: Blob | null = null;
  // Needs write access because a hit updates `lastAccessedAt` and a mismatch deletes the record.
  await database.transact([STORE], 'readwrite', (tx) => {
    const store = tx.objectStore(STORE);
    const request: IDBRequest<MvPreviewClipRecord | undefined> = store.get(descriptor.cacheKey);
    request.onsuccess = () => {
      const record = request.result;
      if (!record) return;
      const now = Date.now();
      // The key joins its parts with colons, which may also occur within a part, so the parts are
      // compared one by one.
      const fits =
        record.blob &&
        record.accountId === descriptor.accountId &&
        record.sourceKey === descriptor.sourceKey &&
        record.revision === descriptor.revision &&
        !isTooOld(record, now);
      if (fits) {
        found = record.blob;
        store.put({ ...record, lastAccessedAt: now });
      } else {
        store.delete(descriptor.cacheKey);
      }
    };
  });
  return found;
}

/** A fifth of the site's storage quota, within limits. */
export async function mvPreviewBudgetBytes(): Promise<number> {
  const estimate = await navigator.storage?.estimate?.().catch(() => null);
  // Also reached if the browser lacks the API or the estimate fails.
  if (!estimate?.quota) return MAX_BUDGET_BYTES;
  return clamp(estimate.quota * QUOTA_SHARE, MIN_BUDGET_BYTES, MAX_BUDGET_BYTES);
}

/** The clips that have to be deleted, preferably the least recently used ones. */
export function clipsToPrune(
  records: readonly MvPreviewClipRecord[],
  budgetBytes: number,
  now: number,
): string[] {
  let bytes = 0;
  // Filtering first yields a new array, so sorting leaves the caller's list alone.
  return records
    .filter(({ blob }) => blob)
    .sort((one, other) => other.lastAccessedAt - one.lastAccessedAt)
    .filter((record, place) => {
      // `bytes` counts kept clips only, so a smaller, older clip may stay after a larger one has
      // gone. With a budget of 10 and sizes 6, 5, 3 from newest to oldest, 5 would make 11 and
      // goes, while 3 makes 9 and stays.
      const goes = isTooOld(record, now) || place >= MOST_CLIPS || bytes + record.blob.size > budgetBytes;
      if (!goes) bytes += record.blob.size;
      return goes;
    })
    .map(({ cacheKey }) => cacheKey);
}

/** Stores a clip and deletes others to make room. Returns false if it is larger than the whole budget. */
export async function writeMvPreviewClip(descriptor: MvPreviewDescriptor, blob: Blob): Promise<boolean> {
  // Determined before the transaction opens, since an IndexedDB transaction commits by itself
  // while other work is awaited.
  const budgetBytes = await mvPreviewBudgetBytes();
  let kept = true;
  await database.transact([STORE], 'readwrite', (tx) => {
    const store = tx.objectStore(STORE);
    const now = Date.now();
    // Comes before `getAll`, so the new clip is part of the list that is pruned.
    store.put({ ...descriptor, blob, savedAt: now, lastAccessedAt: now } satisfies MvPreviewClipRecord);
    const all: IDBRequest<MvPreviewClipRecord[]> = store.getAll();
    all.onsuccess = () => {
      for (const cacheKey of clipsToPrune(all.result, budgetBytes, now)) {
        store.delete(cacheKey);
        if (cacheKey === descriptor.cacheKey) kept = false;
      }
    };
  });
  return kept;
}

export const deleteAccountClips = (accountId: string): Promise<void> =>
  database.transact([STORE], 'readwrite', (tx) => {
    const store = tx.objectStore(STORE);
    // A key cursor walks the account's entries without loading their blobs. It can't delete, so
    // the store does that by primary key.
    const clips = store.index(ACCOUNT_INDEX).openKeyCursor(IDBKeyRange.only(accountId));
    clips.onsuccess = () => {
      const clip = clips.result;
      if (!clip) return;
      store.delete(clip.primaryKey);
      clip.continue();
    };
  });
