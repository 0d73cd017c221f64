import { vaultReference } from '@/services/mv/model/generation/vaultReference';
import type { Queries } from '../contract';

export type ImageSource = 'uploaded' | 'generated';

/** Covers are stored as URLs, with the host and query that they had when they were chosen. */
const isCover = (column: string) =>
  `substring(${column} from '^[a-z]+://[^/]+([^?]+)')
    = (select substring(image_url from '^[a-z]+://[^/]+([^?]+)') from generated_images where id::text = $2)`;

/** Characters, scenes and storyboards refer to a picked image anywhere in a branch's draft. */
const inMvProject = (source: ImageSource) =>
  `select from mv_branches branch join mv_projects project on project.id = branch.project_id
    where project.user_id = $1 and strpos(branch.draft::text, '${vaultReference(source, '')}' || $2) > 0`;

/** Where an image can be in use. Each query finds one such place: $1 is the owner, $2 the image. */
const places: Record<ImageSource, Record<string, string>> = {
  uploaded: {
    memo: "select from creative_vault_items where user_id = $1 and metadata ->> 'image_asset_id' = $2",
    memo_canvas: `select from vault_canvas_images where user_id = $1 and image_asset_id::text = $2
      union all select from vault_image_group_items item join vault_image_groups saved on saved.id = item.group_id
      where saved.user_id = $1 and item.image_asset_id::text = $2`,
    mv_project: inMvProject('uploaded'),
  },
  generated: {
    music_cover: `select from music_library where publisher_id = $1 and ${isCover('cover_image_url')}
      union all select from music_vault_items where user_id = $1 and metadata ->> 'cover_image_id' = $2
        and status = 'saved'`,
    mv_project: inMvProject('generated'),
    playlist_cover: `select from playlists where owner_id = $1 and ${isCover('cover_url')}`,
    image_work: `select from profile_works where owner_id = $1 and work_type = 'image'
      and (source_vault_item_id = $2 or metadata -> 'images' @> jsonb_build_array(jsonb_build_object('item_id', $2::text)))`,
  },
};

export async function usagesOf(
  rows: Queries,
  source: ImageSource,
  profileId: string,
  id: string,
): Promise<{ module: string }[]> {
  const usages = [];
  for (const [module, query] of Object.entries(places[source])) {
    if (await rows.one(`${query} limit 1`, [profileId, id])) usages.push({ module });
  }
  return usages;
}
