import { randomUuid } from '@/lib/crypto/randomUuid';
import type { JsonRecord } from '@/lib/values';
import {
  resolveBusinessUserId,
  restDelete,
  restInsert,
  restSelect,
  restUpdate,
} from '@/services/api/backendRest';
import { repeatIfCut } from '@/services/api/failures';
import { isStoredAlready } from '@/services/api/sendOnce';
import type { ImageGroup, ImageGroupDraft, ImageGroupItem } from '../model/imageGroup';

interface GroupRow {
  id: string;
  name: string;
  global_params: ImageGroup['globalParams'] | null;
  metadata: ImageGroup['metadata'] | null;
  created_at: string;
  updated_at: string | null;
}

interface ItemRow {
  id: string;
  image_asset_id: string;
  image_crop_id: string | null;
  particle_params: ImageGroupItem['particleParams'] | null;
  crop_points: ImageGroupItem['cropPoints'];
  crop_bbox: ImageGroupItem['cropBBox'];
  sort_order: number | null;
}

const GROUPS = 'vault_image_groups';
const ITEMS = 'vault_image_group_items';
const GROUP_COLUMNS = 'id,name,global_params,metadata,created_at,updated_at';
const ITEM_COLUMNS =
  'id,group_id,image_asset_id,image_crop_id,particle_params,crop_points,crop_bbox,sort_order';
const METADATA = { schemaVersion: 1, source: 'memo-canvas' };

const ownGroup = (id: string, userId: string) => ({ id: `eq.${id}`, user_id: `eq.${userId}` });

const itemFromRow = (row: ItemRow): ImageGroupItem => ({
  id: row.id,
  imageAssetId: row.image_asset_id,
  imageCropId: row.image_crop_id ?? null,
  particleParams: row.particle_params ?? {},
  cropPoints: row.crop_points ?? null,
  cropBBox: row.crop_bbox ?? null,
  sortOrder: row.sort_order ?? 0,
});

async function withItems(row: GroupRow): Promise<ImageGroup> {
  const filters = { group_id: `eq.${row.id}` };
  const items = await restSelect<ItemRow>(ITEMS, { select: ITEM_COLUMNS, filters, order: 'sort_order.asc' });
  return {
    id: row.id,
    name: row.name,
    globalParams: row.global_params ?? {},
    metadata: row.metadata ?? {},
    items: Array.isArray(items) ? items.map(itemFromRow).sort((a, b) => a.sortOrder - b.sortOrder) : [],
    createdAt: row.created_at,
    updatedAt: row.updated_at,
  };
}

/** Newest first; empty when signed out. */
export async function listImageGroups(): Promise<ImageGroup[]> {
  const userId = await resolveBusinessUserId();
  if (!userId) return [];
  const filters = { user_id: `eq.${userId}` };
  const rows = await restSelect<GroupRow>(GROUPS, {
    select: GROUP_COLUMNS,
    filters,
    order: 'created_at.desc',
  });
  return Array.isArray(rows) ? Promise.all(rows.map(withItems)) : [];
}

/** The rows have client-made ids, so that a repeat after a lost answer doesn't store them twice. */
const insertRows = (table: string, rows: JsonRecord[]): Promise<unknown> =>
  repeatIfCut(() => restInsert(table, rows, { returning: 'minimal' })).catch((error) => {
    if (!isStoredAlready(error)) throw error;
  });

async function insertItems(groupId: string, items: ImageGroupDraft['items']): Promise<void> {
  const rows = items.map((item, index) => ({
    id: randomUuid(),
    group_id: groupId,
    image_asset_id: item.imageAssetId,
    image_crop_id: item.imageCropId ?? null,
    particle_params: item.particleParams,
    crop_points: item.cropPoints ?? null,
    crop_bbox: item.cropBBox ?? null,
    sort_order: item.sortOrder ?? index,
  }));
  await insertRows(ITEMS, rows);
}

async function createGroup(userId: string, { name, globalParams, items }: ImageGroupDraft): Promise<void> {
  const id = randomUuid();
  try {
    await insertRows(GROUPS, [
      { id, user_id: userId, name, global_params: globalParams, metadata: METADATA },
    ]);
    await insertItems(id, items);
  } catch (error) {
    await restDelete(GROUPS, ownGroup(id, userId)).catch(() => {});
    throw error;
  }
}

/** Deletes the former items last, so that a failure never leaves the group empty. */
async function overwriteGroup(userId: string, id: string, draft: ImageGroupDraft): Promise<void> {
  const inGroup = { group_id: `eq.${id}` };
  const formerItems = await restSelect<{ id: string }>(ITEMS, { select: 'id', filters: inGroup });
  await restUpdate(GROUPS, ownGroup(id, userId), {
    global_params: draft.globalParams,
    metadata: METADATA,
    updated_at: new Date().toISOString(),
  });
  await insertItems(id, draft.items);
  await Promise.all(
    formerItems.map((item) => repeatIfCut(() => restDelete(ITEMS, { id: `eq.${item.id}`, ...inGroup }))),
  );
}

export async function hasImageGroup(name: string): Promise<boolean> {
  const userId = await resolveBusinessUserId();
  if (!userId) return false;
  const filters = { user_id: `eq.${userId}`, name: `eq.${name.trim()}` };
  return (await restSelect(GROUPS, { select: 'id', filters })).length > 0;
}

/** Overwrites a group of the same name, which keeps its id and its position in the list. */
export async function saveImageGroup(draft: ImageGroupDraft): Promise<void> {
  const userId = await resolveBusinessUserId();
  if (!userId) throw new Error('unauthenticated');
  const name = draft.name.trim();
  if (!name) throw new Error('image_group_name_required');
  if (draft.items.length === 0) throw new Error('image_group_items_required');

  const existing = await restSelect<{ id: string }>(GROUPS, {
    select: 'id',
    filters: { user_id: `eq.${userId}`, name: `eq.${name}` },
    maybeSingle: true,
  });
  await (existing ? overwriteGroup(userId, existing.id, draft) : createGroup(userId, { ...draft, name }));
}

export async function deleteImageGroup(id: string): Promise<void> {
  const userId = await resolveBusinessUserId();
  if (userId) await repeatIfCut(() => restDelete(GROUPS, ownGroup(id, userId)));
}
