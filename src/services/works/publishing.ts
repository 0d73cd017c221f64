/*
 * Lists what a user can publish and publishes songs, images, MVs and playlists as profile works.
 * Songs, images and MVs share one function that, after an unclear or conflicting failure, looks
 * for the item among the user's published works. Playlists are simply sent again instead. Either
 * way the cached lists of works are invalidated at the end, whether it succeeded or not.
 */
import { asList, asRecord, asText, type JsonRecord } from '@/lib/values';
import { fetchApiJson } from '@/services/api/bffFetch';
import { failureOf, repeatIfCut } from '@/services/api/failures';
import { errorStatus } from '@/services/api/replies';
import { paidRequest } from '@/services/membership/paidRequest';
import { announceSongChange } from '@/services/music/songChanges';
import type { MvVaultCategory } from '@/services/vault/model/mvItem';
import {
  invalidateProfileWorks,
  listMyProfileWorks,
  type ProfileWork,
  type WorkType,
  type WorkVisibility,
} from './profileWorks';

type PublishType = WorkType;

/** One page of everything that a user could publish, as the server sends it. */
export interface CandidateLists extends Record<PublishType, JsonRecord[]> {
  hasMore: Record<PublishType, boolean>;
  /** The types whose request has failed. */
  failed: Record<PublishType, boolean>;
}

/**
 * Not every publisher sends all of these fields: a playlist sends only its title and description.
 */
export interface PublishRequest {
  itemId: string;
  /** Only for an image work: its images, the cover first. */
  imageItemIds?: string[];
  title: string;
  description: string;
  visibility: WorkVisibility;
  publishPrompt: boolean;
  autoRecognizeLyrics: boolean;
}

const PAGE_SIZE = 24;
const HTTP_CONFLICT = 409;

/** A list that can't be loaded is empty. Rejects only if all of them fail. */
export async function loadPublishCandidates(page = 1, pageSize = PAGE_SIZE): Promise<CandidateLists> {
  // Never rejects: a failed request becomes an empty list marked as failed, so one broken list
  // doesn't take the others with it.
  async function load(path: string, fixedQuery: Record<string, string> = {}) {
    const query = new URLSearchParams({ ...fixedQuery, page: String(page), page_size: String(pageSize) });
    const reply = await fetchApiJson(`${path}?${query}`).catch(() => null);
    return { items: asList(reply?.items).map(asRecord), hasMore: reply?.has_more === true, failed: !reply };
  }
  // Both categories end up in the one `mv` list, so each item notes in its metadata which it came
  // from.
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
  // Counts the five requests, not the four types: if one MV category fails and the other loads,
  // the candidates are still returned, with `failed.mv` set.
  if (lists.every(({ failed }) => failed)) throw new Error();

  const [music, image, mvWorks, mvMaterials, playlist] = lists;
  // MVs have two lists behind them, so either one sets the flag: more works but no more materials
  // still gives `hasMore.mv` true.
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

/** The item was published earlier, for example on another device, and not as ordered now. */
export class PublishedElsewhereError extends Error {}

/**
 * A null description equals an empty one, and a missing `prompt_public` equals an unpublished
 * prompt.
 */
const isAsOrdered = (work: ProfileWork, order: PublishRequest): boolean =>
  work.title === order.title &&
  (work.description ?? '') === order.description &&
  work.visibility === order.visibility &&
  (work.metadata?.prompt_public === true) === order.publishPrompt;

/**
 * Publishes a vault item. When the answer is lost, or a repeat is refused because the item is published already, the
 * reply is built from the published work.
 */
async function publish(order: PublishRequest, path: string, json: JsonRecord): Promise<JsonRecord> {
  try {
    // The `await` is needed here: without it a rejection would bypass the `catch` below.
    return await fetchApiJson(path, { json });
  } catch (error) {
    // Goes on only if the outcome is unknown or the server reports a conflict. Any other failure
    // is a definite refusal.
    if (failureOf(error).kind !== 'unknown' && errorStatus(error) !== HTTP_CONFLICT) throw error;
    // A cached list could date from before the publication and lack the work.
    invalidateProfileWorks();
    // If the list can't be loaded either, the empty one leads to the first error being thrown, not
    // this second one.
    const works = await listMyProfileWorks().catch(() => []);
    const published = works.find(({ source_vault_item_id }) => source_vault_item_id === order.itemId);
    if (!published) throw error;
    if (!isAsOrdered(published, order)) throw new PublishedElsewhereError();
    // Uses the field names of the server's reply, since callers such as `publishMusicWork` read
    // `library_id` from it.
    return {
      profile_work_id: published.id,
      library_id: published.metadata?.library_id,
      new_audio_url: published.media_url,
    };
  } finally {
    // Runs after failures too, because a request without an answer may still have published the
    // item.
    invalidateProfileWorks();
  }
}

const details = ({ title, description, visibility }: PublishRequest) => ({ title, description, visibility });

export async function publishMusicWork(request: PublishRequest): Promise<JsonRecord> {
  const content = {
    item_id: request.itemId,
    ...details(request),
    publish_prompt: request.publishPrompt,
    auto_recognize_lyrics: request.autoRecognizeLyrics,
  };
  // Without a request ID the field is undefined and is left out of the JSON.
  const send = (requestId?: string) =>
    publish(request, '/api/role/music/publish', { ...content, client_request_id: requestId });
  // Only the recognition costs points.
  const reply = await (request.autoRecognizeLyrics ? paidRequest({ content, send }) : send());
  // Reached only after a success, which includes a reply that was rebuilt from the published work.
  announceSongChange({ id: request.itemId, title: request.title, libraryId: asText(reply.library_id) });
  return reply;
}

/** Safe to repeat: publishing a published playlist again only updates it. */
export const publishPlaylistWork = ({ itemId, title, description }: PublishRequest): Promise<JsonRecord> =>
  repeatIfCut(() =>
    fetchApiJson(`/api/role/playlist/${encodeURIComponent(itemId)}/publish`, {
      json: { title, description },
    }),
  ).finally(invalidateProfileWorks);

/**
 * Image IDs that weren't given are left out of the JSON.
 */
export const publishImageWork = (request: PublishRequest) =>
  publish(request, '/api/role/image/publish', {
    item_id: request.itemId,
    image_item_ids: request.imageItemIds,
    ...details(request),
    publish_prompt: request.publishPrompt,
  });

export const publishMvWork = (request: PublishRequest) =>
  publish(request, '/api/mv-video-generation/publish', {
    item_id: request.itemId,
    ...details(request),
  });
