import { userSignal } from '@/lib/state/userStore';
import { asList, asRecord, asText, isRecord, type JsonRecord, trimmedText } from '@/lib/values';
import { getSessionToken } from '@/services/api/accessTokens';
import { apiRequest } from '@/services/api/apiRequest';
import { resolveBusinessUserId, restSelect } from '@/services/api/backendRest';
import { bffFetch } from '@/services/api/bffFetch';
import { ignoreMissing, repeatIfCut } from '@/services/api/failures';
import { ApiError, replyBody } from '@/services/api/replies';
import { webHostRequest } from '@/services/api/webHostRequest';
import type { VaultImageAsset } from './vaultImages';

/** The user's images: made by the app's image tools, or uploaded into the vault. */
export type ImageSource = 'generated' | 'uploaded';
export type ImageScope = 'all' | 'image' | 'mv';

export interface GeneratedImage {
  id: string;
  title?: string;
  image_url: string;
  created_at: string;
  metadata: {
    /** "pending" for a result that is deleted after a day, "saved" once it is in the vault. */
    status?: string;
    expires_at?: string;
    thumb_url?: string;
    vault_section?: string;
    mv_module?: string;
  };
}

export interface ImagePage<Row> {
  rows: Row[];
  hasMore: boolean;
}

export const IMAGE_PAGE_SIZE = 24;

/** A call that the server has refused, or that wasn't sent because nobody is signed in (status 0). */
export class ImageRefusal extends ApiError {
  constructor(
    status: number,
    readonly detail: unknown,
  ) {
    super(trimmedText(detail) ?? trimmedText(asRecord(detail).message) ?? '', status, { detail });
  }

  get isSignedOut(): boolean {
    return this.status === 0;
  }
}

const generatedImage = (value: unknown): GeneratedImage[] =>
  isRecord(value) && value.id
    ? [
        {
          id: String(value.id),
          title: asText(value.title),
          image_url: asText(value.image_url),
          created_at: asText(value.created_at),
          metadata: asRecord(value.metadata),
        },
      ]
    : [];

async function listImages(query: Record<string, string>): Promise<JsonRecord> {
  const response = await bffFetch(`/api/role/image/list?${new URLSearchParams(query)}`);
  const body = await replyBody(response);
  if (!response.ok || body.ok !== true) throw new ImageRefusal(response.status, body.detail);
  return body;
}

/** Null if the vault doesn't have it any more. */
export async function findGeneratedImage(id: string): Promise<GeneratedImage | null> {
  const { items } = await listImages({ scope: 'all', item_id: id, page: '1', page_size: '1' });
  return asList(items).flatMap(generatedImage)[0] ?? null;
}

export async function listGeneratedImages(
  scope: ImageScope,
  page: number,
): Promise<ImagePage<GeneratedImage>> {
  const body = await listImages({ scope, page: String(page), page_size: String(IMAGE_PAGE_SIZE) });
  const items = asList(body.items);
  return {
    rows: items.flatMap(generatedImage),
    hasMore: typeof body.has_more === 'boolean' ? body.has_more : items.length === IMAGE_PAGE_SIZE,
  };
}

export async function listUploadedImages(page: number): Promise<ImagePage<VaultImageAsset>> {
  const userId = await resolveBusinessUserId();
  if (!userId) return { rows: [], hasMore: false };
  const rows = await restSelect<VaultImageAsset>('vault_image_assets', {
    select: '*',
    filters: { user_id: `eq.${userId}` },
    order: 'created_at.desc,id.desc',
    limit: IMAGE_PAGE_SIZE,
    offset: (page - 1) * IMAGE_PAGE_SIZE,
  });
  return { rows, hasMore: rows.length === IMAGE_PAGE_SIZE };
}

/** Uses the current session's token, without a refresh during the call. */
async function imageCall(method: string, path: string, body?: JsonRecord): Promise<JsonRecord> {
  const token = await getSessionToken();
  if (!token) throw new ImageRefusal(0, null);
  const response = await apiRequest(`/api/role/image/${path}`, { method, json: body }, { token });
  const reply = await replyBody(response);
  const isAccepted = method === 'GET' ? reply.ok !== false : reply.ok === true;
  if (!response.ok || !isAccepted) throw new ImageRefusal(response.status, reply.detail);
  return reply;
}

/** Saves a pending image in the vault. Returns its permanent URL. */
export async function saveGeneratedImage(id: string): Promise<string> {
  const reply = await repeatIfCut(() => imageCall('POST', 'save', { item_id: id }));
  return asText(reply.display_url) || asText(reply.image_url);
}

export interface ImageUsages {
  canDelete: boolean;
  /** Names of the modules that use the image. */
  modules: string[];
}

export async function getImageUsages(source: ImageSource, id: string): Promise<ImageUsages> {
  const reply = await imageCall('GET', `${source}/${encodeURIComponent(id)}/usages`);
  const modules = asList(reply.usages).map((usage) => asText(asRecord(usage).module).trim());
  return { modules, canDelete: reply.can_delete !== false && modules.length === 0 };
}

export async function deleteImage(source: ImageSource, id: string): Promise<void> {
  const path = encodeURIComponent(id);
  const send = () => imageCall('DELETE', source === 'uploaded' ? `uploaded/${path}` : path);
  await repeatIfCut(send).catch(ignoreMissing);
}

/** The original image, with its file name if the server provides one. */
export async function downloadGeneratedImage(id: string): Promise<{ blob: Blob; fileName: string | null }> {
  const response = await bffFetch(`/api/role/image/${encodeURIComponent(id)}/download`, {
    signal: userSignal(),
  });
  if (!response.ok) throw new ImageRefusal(response.status, null);
  const header = response.headers.get('content-disposition') ?? '';
  const fileName = /filename="?([^";]+)/i.exec(header)?.[1]?.trim();
  return { blob: await response.blob(), fileName: fileName || null };
}

/** A thumbnail created by the server, for images whose own URL must not be requested. */
export function requestVaultThumbnail(source: ImageSource, id: string): Promise<Response> {
  const query = new URLSearchParams({ source_type: source, image_id: id, variant: 'thumbnail' });
  return webHostRequest(`/api/mv-video/assets/vault-image-proxy?${query}`, { cache: 'default' });
}
