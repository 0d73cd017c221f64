import { randomUuid } from '@/lib/crypto/randomUuid';
import { asList, asRecord, asText, type JsonRecord } from '@/lib/values';
import { repeatIfCut } from '@/services/api/failures';
import { errorStatus } from '@/services/api/replies';
import { isRequestOpen, paidRequest } from '@/services/membership/paidRequest';
import { audioLabFetch, audioLabJson, audioLabRefusal, readAudioLabReply } from './audioLab';
import {
  normalizeSeparationFiles,
  type SeparationFile,
  type SeparationModel,
  usableSeparationModels,
} from './model/separation';

export const SEPARATION_POLL_MS = 8000;

export interface SeparationTicket {
  hash: string;
  /** The hash is provisional; the finished job contains the real one. */
  remote: boolean;
}

export interface SeparationQuery {
  hash: string;
  remote?: boolean;
  modelKey: string;
  sourceTitle: string;
}

export interface SeparationProgress {
  status: string;
  /** The service's message; not for display. */
  message: string;
  realHash: string;
  files: SeparationFile[];
}

/** The available models; null if the list can't be loaded. */
export async function listSeparationModels(): Promise<SeparationModel[] | null> {
  try {
    const response = await audioLabFetch('mvsep/models');
    return response.ok ? usableSeparationModels((await readAudioLabReply(response)).models) : null;
  } catch {
    return null;
  }
}

const jobOf = (sourceUrl: string, modelKey: string) => ({
  source_url: sourceUrl,
  model_key: modelKey,
  output_format: 0,
});
const contentOf = (job: object) => ['mvsep/jobs', job];

/** Whether a submission that a reload interrupted can be sent again without being charged twice. */
export const isSeparationOpen = (sourceUrl: string, modelKey: string): Promise<boolean> =>
  isRequestOpen(contentOf(jobOf(sourceUrl, modelKey)));

export function submitSeparation(
  sourceUrl: string,
  modelKey: string,
  signal: AbortSignal,
): Promise<SeparationTicket> {
  const job = jobOf(sourceUrl, modelKey);
  return paidRequest({
    content: contentOf(job),
    signal,
    async send(requestId, ending) {
      const json = { ...job, client_request_id: requestId };
      const response = await audioLabFetch('mvsep/jobs', { json, signal: ending });
      const body = await readAudioLabReply(response);
      const hash = asText(body.hash);
      if (!response.ok || body.ok === false || !hash) throw audioLabRefusal(response.status, body);
      return { hash, remote: Boolean(body.remote) };
    },
  });
}

/** Whether the service was busy, so that the same request may succeed later. */
export const isSeparationBusy = (error: unknown): boolean => errorStatus(error) === 409;

export async function querySeparation(job: SeparationQuery): Promise<SeparationProgress> {
  const query = new URLSearchParams({
    ...(job.remote && { remote: 'true' }),
    model_key: job.modelKey,
    ...(job.sourceTitle && { source_title: job.sourceTitle }),
  });
  const response = await audioLabFetch(`mvsep/jobs/${encodeURIComponent(job.hash)}?${query}`);
  const body = await readAudioLabReply(response);
  if (!response.ok) throw audioLabRefusal(response.status, body);
  const data = asRecord(body.data);
  return {
    status: asText(body.status),
    message: asText(data.message),
    realHash: asText(data.hash) || asText(data.real_hash),
    files: normalizeSeparationFiles(body.files),
  };
}

export interface ImportedStem {
  /** The stem's URL at the separation service. */
  fileUrl: string;
  itemId: string;
  /** The URL of its copy in the vault. */
  audioUrl: string;
}

/** Used as the item id if an import's reply has none. */
export const UNNAMED_ITEM = 'saved';

/** The job's stems that are already in the vault. */
export async function listStemImports(hash: string): Promise<ImportedStem[]> {
  const { items } = await audioLabJson(`mvsep/imports/${encodeURIComponent(hash)}`);
  return asList(items)
    .map(asRecord)
    .filter(({ source_url, item_id }) => source_url && item_id)
    .map(({ source_url, item_id, audio_url }) => ({
      fileUrl: String(source_url),
      itemId: String(item_id),
      audioUrl: asText(audio_url),
    }));
}

/** Saves one stem as a song of the vault. */
export async function importStem(
  { hash, modelKey }: SeparationQuery,
  { url, stem }: SeparationFile,
  title: string,
): Promise<ImportedStem> {
  const json = {
    source_url: url,
    title,
    stem,
    mvsep_hash: hash,
    model_key: modelKey,
    client_request_id: randomUuid(),
  };
  const reply = await repeatIfCut(() => audioLabJson('mvsep/import', { json }));
  return {
    fileUrl: url,
    itemId: String(reply.item_id || UNNAMED_ITEM),
    audioUrl: asText(reply.audio_url) || asText(asRecord(reply.metadata).audio_url),
  };
}

/** Saves all stems as one group of the vault. */
export const importStemGroup = (
  job: SeparationQuery & { sourceUrl: string; sourceItemId: string; files: SeparationFile[] },
  title: string,
): Promise<JsonRecord> =>
  audioLabJson('mvsep/import-group', {
    json: {
      title,
      source_title: job.sourceTitle,
      origin_source_url: job.sourceUrl,
      source_item_id: job.sourceItemId,
      mvsep_hash: job.hash,
      model_key: job.modelKey,
      stems: job.files.map(({ url, stem }) => ({ source_url: url, stem })),
    },
  });
