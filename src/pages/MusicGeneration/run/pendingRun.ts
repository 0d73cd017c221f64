import { asList, asText, finiteNumber, isRecord } from '@/lib/values';
import type { MusicVaultItem } from '@/services/vault/model/musicItem';
import { SONG_COUNT } from '../form/form';
import { parseSnapshot, type RunSnapshot } from './result';

/** Kept on the device while songs of a run are outstanding, so that they can be found in the vault later. */
export interface PendingMusicRun {
  /** When the run started, in epoch milliseconds. */
  since: number;
  /** Vault items that are not among the outstanding songs. */
  knownIds: string[];
  count: number;
  /** Records of older versions have none, and go by `knownIds` and `count`. */
  requestIds: string[];
  /** Those of `requestIds` that hadn't been sent when the record was written. */
  unsentIds?: string[];
  snapshot?: RunSnapshot;
}

/** How long the page says that it is searching, and searches while the user only waits. */
const RECOVERY_WINDOW_MS = 30 * 60_000;
/** How long the vault keeps an unsaved song. Each song says when it expires, but those of a run may never be seen. */
const SONG_LIFETIME_MS = 24 * 60 * 60_000;
/** The phone's clock may run ahead of the server's. */
const CLOCK_SLACK_MS = 15_000;
const SONG_ROLES = ['music_composer_lyric', 'music_composer_instrumental'];

const ids = (value: unknown): string[] =>
  asList(value)
    .map((id) => asText(id).trim())
    .filter(Boolean);

export function parsePendingRun(json: unknown): PendingMusicRun | null {
  if (!isRecord(json)) return null;
  return {
    since: finiteNumber(json.since) ?? 0,
    knownIds: ids(json.knownIds),
    count: Math.max(1, finiteNumber(json.count) ?? SONG_COUNT.initial),
    requestIds: ids(json.requestIds),
    unsentIds: ids(json.unsentIds),
    snapshot: isRecord(json.snapshot) ? parseSnapshot(json.snapshot) : undefined,
  };
}

/**
 * The longer a song is missing, the less often the vault is searched for it. In the end only the user's return
 * starts a search.
 */
export function recoveryDelayMs(ageMs: number): number {
  if (ageMs < 60_000) return 4000;
  if (ageMs < 5 * 60_000) return 10_000;
  return ageMs <= RECOVERY_WINDOW_MS ? 30_000 : SONG_LIFETIME_MS;
}

export const isRecent = ({ since }: PendingMusicRun): boolean => Date.now() - since <= RECOVERY_WINDOW_MS;

/** Whether the vault may have deleted the run's songs. */
export const isExpired = ({ since }: Pick<PendingMusicRun, 'since'>): boolean =>
  Date.now() - since > SONG_LIFETIME_MS;

/** Whether any of the outstanding songs was ordered. */
export const hasOrdered = ({ count, unsentIds }: PendingMusicRun): boolean =>
  count > (unsentIds?.length ?? 0);

/** Whether the user is told about the search. */
export const isMissed = (run: PendingMusicRun): boolean => isRecent(run) && hasOrdered(run);

export const requestIdOf = ({ metadata }: MusicVaultItem): string =>
  asText(metadata.client_request_id).trim();

/** The items of the music list that are outstanding songs of the run, oldest first. */
export function findRunSongs(
  items: readonly MusicVaultItem[],
  run: PendingMusicRun,
  now: number,
): MusicVaultItem[] {
  const hasIds = run.requestIds.length > 0;
  const earliest = Math.max(hasIds ? 0 : now - RECOVERY_WINDOW_MS, run.since - CLOCK_SLACK_MS);
  const createdAt = (item: MusicVaultItem) => Date.parse(item.created_at);
  const isWanted = (item: MusicVaultItem) =>
    hasIds ? run.requestIds.includes(requestIdOf(item)) : !run.knownIds.includes(item.id);
  const isPlayableSong = ({ id, metadata }: MusicVaultItem) =>
    id &&
    (!metadata.role_id || SONG_ROLES.includes(asText(metadata.role_id))) &&
    (metadata.audio_url || metadata.temp_url);

  return items
    .filter((item) => isPlayableSong(item) && isWanted(item) && createdAt(item) >= earliest)
    .sort((one, other) => createdAt(one) - createdAt(other))
    .slice(-run.count);
}

/** The run without a song that has ended; null if none is outstanding any more. */
export function withoutRequest(run: PendingMusicRun, requestId = ''): PendingMusicRun | null {
  const requestIds = run.requestIds.filter((id) => id !== requestId);
  if (requestIds.length === run.requestIds.length) return run;
  const unsentIds = run.unsentIds?.filter((id) => id !== requestId);
  return requestIds.length > 0 ? { ...run, count: requestIds.length, requestIds, unsentIds } : null;
}

/** The run without the songs that were found; null if none is outstanding any more. */
export function withoutFound(run: PendingMusicRun, found: readonly MusicVaultItem[]): PendingMusicRun | null {
  const foundRequests = found.map(requestIdOf);
  const requestIds = run.requestIds.filter((id) => !foundRequests.includes(id));
  const count = run.requestIds.length > 0 ? requestIds.length : run.count - found.length;
  const knownIds = [...new Set([...run.knownIds, ...found.map(({ id }) => id)])];
  const unsentIds = run.unsentIds?.filter((id) => requestIds.includes(id));
  return count > 0 ? { ...run, knownIds, count, requestIds, unsentIds } : null;
}
