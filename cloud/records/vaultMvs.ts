import type { Queries } from '../contract';
import { changeGridUsage } from './points';

export interface VaultMv {
  id: string;
  user_id: string;
  category: 'mv_works' | 'mv_materials';
  title: string;
  video_url: string;
  poster_url: string | null;
  metadata: Record<string, unknown>;
  created_at: Date;
}

/** A finished MV takes up three slots; the clips that it consists of are free. */
export const MV_GRID_UNITS = { mv_works: 300, mv_materials: 0 };

export interface NewVaultMv {
  category: VaultMv['category'];
  title: string;
  videoUrl: string;
  posterUrl?: string;
  /**
   * With the app's field names: `aspect_ratio`, `duration_seconds`, `mv_asset_type`, `source_audio_title`, …
   */
  metadata?: Record<string, unknown>;
}

/** Adds an MV or a clip to a vault; refuses if there is no capacity for it. */
export async function addVaultMv(
  rows: Queries,
  profileId: string,
  { category, title, videoUrl, posterUrl, metadata }: NewVaultMv,
  now: number,
): Promise<VaultMv> {
  await changeGridUsage(rows, profileId, MV_GRID_UNITS[category], now);
  const mv_asset_type = category === 'mv_works' ? 'final_mv_video' : 'mv_material';
  const item = await rows.one<VaultMv>(
    `insert into mv_vault_items (user_id, category, title, video_url, poster_url, metadata, created_at)
      values ($1, $2, $3, $4, $5, $6::jsonb, $7) returning *`,
    [
      profileId,
      category,
      title,
      videoUrl,
      posterUrl ?? null,
      JSON.stringify({ mv_asset_type, ...metadata }),
      new Date(now),
    ],
  );
  return item!;
}

/** The published works that show this video. */
export const worksOfMv = (rows: Queries, { id, user_id }: VaultMv) =>
  rows.query<{ id: string; title: string }>(
    "select id, title from profile_works where owner_id = $1 and work_type = 'mv' and source_vault_item_id = $2",
    [user_id, id],
  );

/** An item in the app's format. */
export const listedMv = (item: VaultMv, workId: string | null = null) => ({
  id: item.id,
  title: item.title,
  image_url: item.poster_url,
  created_at: item.created_at,
  metadata: {
    ...item.metadata,
    status: 'saved',
    vault_category: item.category,
    video_url: item.video_url,
    poster_url: item.poster_url,
    ...(workId && { published: true, profile_work_id: workId }),
  },
});
