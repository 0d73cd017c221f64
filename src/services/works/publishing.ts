import { asList, asRecord, asText, type JsonRecord } from '@/lib/values';
import { fetchApiJson } from '@/services/api/bffFetch';
import { announceSongChange } from '@/services/music/songChanges';
import type { MvVaultCategory } from '@/services/vault/model/mvItem';
import { invalidateProfileWorks, type WorkType, type WorkVisibility } from './profileWorks';

type PublishType = WorkType;

/** One page of everything that a user could publish, as the server sends it. */
export interface CandidateLists extends Record<PublishType, JsonRecord[]> {
  hasMore: Record<PublishType, boolean>;
  /** The types of which a request has failed. */
  failed: Record<PublishType, boolean>;
}

export interface PublishRequest {
  itemId: string;
  /** Of an image work, the cover first. */
  imageItemIds?: string[];
  title: string;
  description: string;
  visibility: WorkVisibility;
  publishPrompt: boolean;
  autoRecognizeLyrics: boolean;
}

const PAGE_SIZE = 24;

/** A list that fails is empty, and stops none of the others. Only when all of them fail, the load does. */
export async function loadPublishCandidates(page = 1, pageSize = PAGE_SIZE): Promise<CandidateLists> {
  async function load(path: string, fixedQuery: Record<string, string> = {}) {
    const query = new URLSearchParams({ ...fixedQuery, page: String(page), page_size: String(pageSize) });
    const reply = await fetchApiJson(`${path}?${query}`).catch(() => null);
    return { items: asList(reply?.items).map(asRecord), hasMore: reply?.has_more === true, failed: !reply };
  }
  async function loadMvs(category: MvVaultCategory) {
    const list = await load('/api/mv-video-generation/vault', { category });
    const items = list.items.map((item) => ({
      ...item,
      metadata: { ...asRecord(item.metadata), publish_candidate_category: category },
    }));
    return { ...list, items };
  }

  const lists = await Promise.all([
    load('/api/role/music/list'),
    load('/api/role/image/list', { scope: 'all' }),
    loadMvs('mv_works'),
    loadMvs('mv_materials'),
    load('/api/role/playlist/list'),
  ]);
  if (lists.every(({ failed }) => failed)) throw new Error();

  const [music, image, mvWorks, mvMaterials, playlist] = lists;
  const byType = (flag: 'hasMore' | 'failed') => ({
    music: music[flag],
    image: image[flag],
    mv: mvWorks[flag] || mvMaterials[flag],
    playlist: playlist[flag],
  });
  return {
    music: music.items,
    image: image.items,
    mv: [...mvWorks.items, ...mvMaterials.items],
    playlist: playlist.items,
    hasMore: byType('hasMore'),
    failed: byType('failed'),
  };
}

async function publish(path: string, json: JsonRecord): Promise<JsonRecord> {
  const reply = await fetchApiJson(path, { json });
  invalidateProfileWorks();
  return reply;
}

const details = ({ title, description, visibility }: PublishRequest) => ({ title, description, visibility });

export async function publishMusicWork(request: PublishRequest): Promise<JsonRecord> {
  const reply = await publish('/api/role/music/publish', {
    item_id: request.itemId,
    ...details(request),
    publish_prompt: request.publishPrompt,
    auto_recognize_lyrics: request.autoRecognizeLyrics,
  });
  announceSongChange({ id: request.itemId, title: request.title, libraryId: asText(reply.library_id) });
  return reply;
}

export const publishPlaylistWork = ({ itemId, title, description }: PublishRequest) =>
  publish(`/api/role/playlist/${encodeURIComponent(itemId)}/publish`, { title, description });

export const publishImageWork = (request: PublishRequest) =>
  publish('/api/role/image/publish', {
    item_id: request.itemId,
    image_item_ids: request.imageItemIds,
    ...details(request),
    publish_prompt: request.publishPrompt,
  });

export const publishMvWork = (request: PublishRequest) =>
  publish('/api/mv-video-generation/publish', { item_id: request.itemId, ...details(request) });
