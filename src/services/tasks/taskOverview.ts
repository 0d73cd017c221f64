/*
 * Loads the account's task chains with their reward nodes and holds the last answer in module
 * memory for 15 seconds. A call within that time gets the held object itself, unless it forces a
 * new request or the signed-in account has changed. A failed request throws and leaves the held
 * answer as it was.
 */
import { getAuthUid } from '@/platform/storedSession';
import { bffFetch } from '@/services/api/bffFetch';
import { errorFromReply } from '@/services/api/replies';

export interface TaskReward {
  /** "generation_count", "points", "entitlement_marker", or one that this build doesn't know. */
  type: string;
  value?: number;
  key?: string;
  display_name?: string;
}

export interface TaskChainNode {
  key: string;
  title: string;
  threshold?: number;
  progress?: number;
  completed: boolean;
  reward?: TaskReward | null;
}

export interface TaskChain {
  type: string;
  title?: string;
  description?: string;
  invite_code?: string;
  invite_url?: string;
  /** Only an explicit false closes the campaign. */
  available?: boolean;
  progress: number;
  total: number;
  nodes: TaskChainNode[];
}

export interface TaskOverview {
  chains: TaskChain[];
  /** Whether the account can still enter an invitation code. */
  binding?: { can_bind: boolean; expires_at?: string | null };
}

const FRESH_MS = 15_000;

let held: { authUid: string | null; value: TaskOverview; loadedAt: number } | null = null;

async function fetchTaskOverview(): Promise<TaskOverview> {
  const response = await bffFetch('/api/tasks/overview');
  if (!response.ok) throw await errorFromReply(response, '');
  return response.json();
}

export async function getTaskOverview(force = false): Promise<TaskOverview> {
  const authUid = getAuthUid();
  // With nothing held, the left side is undefined, which doesn't equal a null uid, so `held`
  // exists in the rest of the test.
  if (!force && held?.authUid === authUid && Date.now() - held.loadedAt < FRESH_MS) return held.value;
  const value = await fetchTaskOverview();
  // The uid was read before the request, while the 15 seconds count from the arrival of the
  // answer.
  held = { authUid, value, loadedAt: Date.now() };
  return value;
}

export const clearTaskOverviewCache = (): void => {
  held = null;
};
