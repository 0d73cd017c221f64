/*
 * Keeps the account's current step of the journey on the device and fetches it from the server.
 * Stored text and server counts pass through the same clamp, so both give whole numbers from 1 to
 * 8. Fetching stores nothing; a caller that wants the result kept must write it.
 */
import { clamp } from '@/lib/numbers';
import { readText, writeText } from '@/lib/storage/storedRecord';
import { getAuthUid } from '@/platform/storedSession';
import { apiJson } from '@/services/api/apiRequest';

const REQUEST_LIMIT_MS = 8000;
const FIRST_STEP = 1;
const FINAL_REWARD = 8;

const toNodeIndex = (index: number): number => clamp(Math.trunc(index), FIRST_STEP, FINAL_REWARD);

function cacheKey(): string {
  const authUid = getAuthUid();
  return authUid ? `music_journey_current_${authUid}` : 'music_journey_current';
}

/**
 * Missing or non-numeric text gives step 1, "3.9" gives 3 and "12" gives 8.
 */
export const readJourneyProgress = (): number => toNodeIndex(Number(readText(cacheKey())) || FIRST_STEP);

export const writeJourneyProgress = (index: number): boolean => writeText(cacheKey(), String(index));

/** The index of the next step; null if the answer doesn't contain it. */
export async function fetchJourneyProgress(): Promise<number | null> {
  const reply = await apiJson(
    '/api/role/music-journey/progress',
    { headers: { Accept: 'application/json' } },
    { timeoutMs: REQUEST_LIMIT_MS },
  );
  const stepsDone = reply.ok === true ? reply.current_task : null;
  // The server counts finished steps: 3 done gives step 4, and 8 done stays at 8.
  return typeof stepsDone === 'number' ? toNodeIndex(stepsDone + 1) : null;
}
