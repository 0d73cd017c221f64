import type { ViduMediaType } from '@/services/mv/model/vidu';
import { HttpError, type Queries } from '../contract';
import type { Owner } from '../requests';
import { requireOwnedRow } from './requireOwnedRow';

export interface VideoAsset {
  id: string;
  media_type: ViduMediaType;
  name: string;
  url: string;
  duration_ms?: number | null;
}

const MISSING = '素材不存在';

export async function addVideoAsset(
  rows: Queries,
  owner: Owner,
  asset: Omit<VideoAsset, 'id'>,
): Promise<VideoAsset> {
  const added = await rows.one<VideoAsset>(
    'insert into video_assets (user_id, media_type, name, url, duration_ms) values ($1, $2, $3, $4, $5) returning *',
    [owner.profileId, asset.media_type, asset.name, asset.url, asset.duration_ms ?? null],
  );
  return added!;
}

export async function ownVideoAsset(
  rows: Queries,
  owner: Owner,
  id: string,
  mediaType: ViduMediaType,
): Promise<VideoAsset> {
  const asset = await requireOwnedRow<VideoAsset>(rows, 'video_assets', owner, id, MISSING);
  if (asset.media_type !== mediaType) throw new HttpError(404, MISSING);
  return asset;
}
