import type { CropBox, CropPoint } from '@/features/particles/model/crop';
import type { ParticleParams } from '@/features/particles/model/params';
import { userRecord } from '@/lib/storage/userRecord';
import { asList, isRecord } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';

export const CANVAS_TABLE = 'vault_canvas_images';

/** One image of the memo canvas. Its id is also that of its server row and the key of its cached bytes. */
export interface CanvasImageMeta {
  id: string;
  imageAssetId: string | null;
  imageCropId: string | null;
  params: Partial<ParticleParams>;
  /** The changed `params` are not on the server yet. */
  paramsUnsent?: boolean;
  cropPoints: CropPoint[] | null;
  cropBBox: CropBox | null;
  /** 0 when unknown. */
  imgWidth: number;
  imgHeight: number;
  /** The hash of the chosen file, before its compression. */
  sourceHash?: string | null;
  sortOrder: number;
  /** True until the server row is written, or the upload is abandoned. */
  pendingSync: boolean;
  createdAt: string;
}

export interface CanvasImageRow {
  id: string;
  image_asset_id: string | null;
  image_crop_id: string | null;
  particle_params: Partial<ParticleParams> | null;
  sort_order: number | null;
  created_at: string | null;
}

const stored = userRecord<CanvasImageMeta[]>({
  key: (authUid) => `memo_canvas_images_${authUid}`,
  parse: (json) => asList(json).filter((record): record is CanvasImageMeta => isRecord(record)),
  keepsRefused: true,
});

/** The ids of deleted images whose rows may still be on the server. */
const deletions = userRecord<string[]>({
  key: (authUid) => `memo_canvas_deletions_${authUid}`,
  parse: (json) => asList(json).map(String),
  isEmpty: (ids) => ids.length === 0,
  keepsRefused: true,
});

/**
 * The records of the account that is signed in at the call; the object keeps using that account's list after
 * a sign-out. Each write changes the list as it is stored at that moment, so that overlapping operations
 * don't undo each other.
 */
export function currentCanvasRecords() {
  const authUid = getAuthUid();
  const read = () => stored.read(authUid) ?? [];
  const find = (id: string) => read().find((record) => record.id === id);
  const write = (records: CanvasImageMeta[]) => stored.write(authUid, records);

  return {
    hasOwner: Boolean(authUid),
    isOwnerSignedIn: () => getAuthUid() === authUid,
    read,
    find,
    append(record: CanvasImageMeta): void {
      write([...read(), record]);
    },
    /** Returns false if the record no longer exists. */
    patch(id: string, patch: Partial<CanvasImageMeta>): boolean {
      if (!find(id)) return false;
      write(read().map((record) => (record.id === id ? { ...record, ...patch } : record)));
      return true;
    },
    /** Also remembers the deletion until it is confirmed by the server. */
    remove(id: string): void {
      if (!find(id)) return;
      write(read().filter((record) => record.id !== id));
      deletions.update(authUid, (ids) => [...(ids ?? []), id]);
    },
    unsentDeletions: (): string[] => deletions.read(authUid) ?? [],
    confirmDeletion(deleted: string): void {
      deletions.update(authUid, (ids) => (ids ?? []).filter((id) => id !== deleted));
    },
  };
}

export type CanvasRecords = ReturnType<typeof currentCanvasRecords>;
