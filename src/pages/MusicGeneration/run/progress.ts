/** The state of each song of a run, by its request id. */
export type RunProgress = Readonly<Record<string, 'pending' | 'succeeded' | 'failed'>>;

export const startProgress = (requestIds: readonly string[]): RunProgress =>
  Object.fromEntries(requestIds.map((id) => [id, 'pending']));

/** Ignores songs of other runs. A song that has succeeded keeps that state. */
export function settleRequest(
  progress: RunProgress | null,
  requestId: string,
  succeeded: boolean,
): RunProgress | null {
  if (!progress?.[requestId] || progress[requestId] === 'succeeded') return progress;
  return { ...progress, [requestId]: succeeded ? 'succeeded' : 'failed' };
}

export function countProgress(progress: RunProgress) {
  const states = Object.values(progress);
  const count = (wanted: string) => states.filter((state) => state === wanted).length;
  return { total: states.length, completed: count('succeeded'), remaining: count('pending') };
}

export type OverlayStatus = 'generating' | 'queued' | 'reconciling';

export function overlayStatusOf(jobStatuses: readonly string[]): OverlayStatus {
  if (jobStatuses.includes('reconciling')) return 'reconciling';
  return jobStatuses.includes('queued') || jobStatuses.includes('retry_wait') ? 'queued' : 'generating';
}
