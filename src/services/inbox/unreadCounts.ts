import { readText, writeText } from '@/lib/storage/storedRecord';
import { fetchDirectMessageSummaries } from '@/services/social/directMessageSummaries';
import { fetchFollowerNotifications, fetchInteractionMessages } from './notifications';

/** Dispatched on the window with `MyUnreadCountChange` as its detail, whenever a profile's total is set. */
export const MY_UNREAD_COUNT_CHANGED = 'vesaro:my-unread-count-changed';

export interface MyUnreadCountChange {
  profileId: string;
  count: number;
}

const storageKey = (profileId: string): string => `vesaro:my-unread-count:${profileId}`;

/** Increases with each refresh and each set value, so that the late answer of a slow refresh is dropped. */
const generations = new Map<string, number>();

function nextGeneration(profileId: string): number {
  const generation = (generations.get(profileId) ?? 0) + 1;
  generations.set(profileId, generation);
  return generation;
}

const normalizedCount = (count: number): number =>
  Number.isFinite(count) ? Math.max(0, Math.floor(count)) : 0;

/** The last total, kept on the device; 0 when there is none. */
export const readStoredMyUnreadCount = (profileId: string): number =>
  normalizedCount(Number(readText(storageKey(profileId))));

export function setMyUnreadCount(profileId: string, count: number): number {
  nextGeneration(profileId);
  const shown = normalizedCount(count);
  writeText(storageKey(profileId), String(shown));
  const detail: MyUnreadCountChange = { profileId, count: shown };
  window.dispatchEvent(new CustomEvent(MY_UNREAD_COUNT_CHANGED, { detail }));
  return shown;
}

async function computeMyUnreadTotal(profileId: string): Promise<number> {
  const [interactions, followers, summaries] = await Promise.all([
    fetchInteractionMessages(profileId),
    fetchFollowerNotifications(profileId),
    fetchDirectMessageSummaries(profileId),
  ]);
  const messages = summaries.reduce((sum, summary) => sum + summary.unread_count, 0);
  return normalizedCount(interactions.unreadCount + followers.unreadCount + messages);
}

/** Loads the total from the server and publishes it, unless a newer one was published meanwhile. */
export async function refreshMyUnreadCount(profileId: string): Promise<number> {
  const generation = nextGeneration(profileId);
  const total = await computeMyUnreadTotal(profileId);
  return generations.get(profileId) === generation
    ? setMyUnreadCount(profileId, total)
    : readStoredMyUnreadCount(profileId);
}
