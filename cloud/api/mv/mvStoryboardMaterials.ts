import { z } from 'zod';
import type { MvWorkflowDraft } from '../../../src/services/mv/model/draft/workflowDraft';
import type { MvStoryboard } from '../../../src/services/mv/model/generation/storyboard';
import { vaultReference } from '../../../src/services/mv/model/generation/vaultReference';
import { AUDIO_PURPOSES } from '../../../src/services/mv/model/plans/productionOptions';
import { musicItemAudioUrl } from '../../../src/services/mv/model/song/song';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, parseInput, readBody } from '../../input';
import { branchIds, ownBranch } from '../../records/mv/branchRequests';
import { projectReply } from '../../records/mv/replies';
import { storyboardOf, updateStoryboard } from '../../records/mv/storyboards';
import { requireOwnedRow } from '../../records/requireOwnedRow';
import type { VaultMv } from '../../records/vaultMvs';
import { requireVaultSong } from '../../records/vaultSongs';
import { type Owner, requireProfile } from '../../requests';

const MAX_REFERENCE_IMAGES = 7;
const MIN_EXCERPT_MS = 2000;
const MISSING = '素材不存在';

const fields = {
  ...branchIds,
  storyboard_id: field.key,
  target: z.enum(['last_frame', 'reference_image', 'reference_audio', 'reference_video']),
  action: z.enum(['set', 'remove']),
  source_type: field.key.optional(),
  source_id: field.key.optional(),
  asset_url: field.url.optional(),
  title: field.text(300).optional(),
  trim_start_ms: z.int().min(0).default(0),
  trim_end_ms: z.int().min(0).default(0),
  purpose: z.enum(AUDIO_PURPOSES).optional(),
};
type Change = z.infer<z.ZodObject<typeof fields>>;

interface Sources {
  rows: Queries;
  owner: Owner;
  now: number;
  draft: MvWorkflowDraft;
}

async function imageAsset({ rows, owner }: Sources, { source_type, source_id = '' }: Change) {
  const source = parseInput(z.enum(['generated', 'uploaded']), source_type);
  await requireOwnedRow(
    rows,
    source === 'uploaded' ? 'vault_image_assets' : 'generated_images',
    owner,
    source_id,
    MISSING,
  );
  return { url: vaultReference(source, source_id), source_type, source_id, origin: 'user_added' };
}

async function mediaUrl(
  { rows, owner, now, draft }: Sources,
  { target, source_type, source_id = '' }: Change,
) {
  if (target === 'reference_video') {
    parseInput(z.enum(['mv_material', 'mv_work']), source_type);
    return (await requireOwnedRow<VaultMv>(rows, 'mv_vault_items', owner, source_id, MISSING)).video_url;
  }
  if (parseInput(z.enum(['project_song', 'music_vault']), source_type) === 'project_song')
    return draft.song?.audioUrl;
  return musicItemAudioUrl((await requireVaultSong(rows, owner, source_id, now)).metadata);
}

/** The file isn't cut: an excerpt refers to its source with a start and an end time. */
async function excerpt(sources: Sources, change: Change) {
  const { source_type, source_id, title, trim_start_ms, trim_end_ms, purpose } = change;
  if (trim_end_ms - trim_start_ms < MIN_EXCERPT_MS) throw new HttpError(422, '素材片段太短');
  return {
    url: await mediaUrl(sources, change),
    source_type,
    source_id,
    title,
    trim_start_ms,
    trim_end_ms,
    purpose,
  };
}

function leadAsset({ draft }: Sources, { source_id }: Change) {
  const lead = draft.characterImages.find(({ id }) => id === source_id);
  if (!lead?.image_url) throw new HttpError(404, MISSING);
  return { url: lead.image_url, title: lead.title };
}

async function changedReferenceImages(sources: Sources, shot: MvStoryboard, change: Change) {
  const isLead = change.source_type === 'character';
  const assetOf = () => (isLead ? leadAsset(sources, change) : imageAsset(sources, change));
  const added = change.action === 'set' ? [await assetOf()] : [];
  const dropped = added[0]?.url ?? change.asset_url;
  // Stored URLs have a placeholder origin, so only the paths are compared.
  const pathOf = (url = '') => url.replace(/^https?:\/\/[^/]+/, '');
  const assets = [
    ...shot.reference_image_assets.filter(({ url }) => pathOf(url) !== pathOf(dropped)),
    ...added,
  ];
  if (assets.length > MAX_REFERENCE_IMAGES) throw new HttpError(422, `最多 ${MAX_REFERENCE_IMAGES} 张参考图`);
  return { reference_image_assets: assets, reference_image_urls: assets.map(({ url }) => url) };
}

async function changedFields(sources: Sources, shot: MvStoryboard, change: Change): Promise<object> {
  const isSet = change.action === 'set';
  if (change.target === 'reference_image') return changedReferenceImages(sources, shot, change);
  if (change.target !== 'last_frame')
    return { [`${change.target}_assets`]: isSet ? [await excerpt(sources, change)] : [] };
  const asset = isSet ? await imageAsset(sources, change) : null;
  return {
    last_frame_asset: asset,
    last_frame_url: asset?.url,
    last_frame_status: asset ? 'ready' : 'not_required',
    last_frame_generation_input: null,
  };
}

export const mvStoryboardMaterials: RouteModule = (routes, { db }) => {
  routes.post('/api/mv-video-generation/mv/storyboards/assets', async (c) => {
    const owner = requireProfile(c);
    const change = await readBody(c, fields);
    const reply = await db.transaction(async (rows) => {
      const { ref, draft } = await ownBranch(rows, owner, change.project_id, change.branch_id);
      const shot = storyboardOf(draft, change.storyboard_id);
      const changes = await changedFields({ rows, owner, now: c.get('now'), draft }, shot, change);
      const storyboard = await updateStoryboard(rows, ref, shot.id, () => changes);
      return { storyboard, project: await projectReply(rows, ref.projectId) };
    });
    return c.json({ ok: true, ...reply });
  });
};
