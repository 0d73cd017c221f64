import { readText, removeStored, writeText } from '@/lib/storage/storedRecord';
import { clearStoredSession } from '@/platform/storedSession';

/**
 * A sign-in counts only once the acceptance of the agreements is recorded, yet its session is stored before. This
 * marks it meanwhile, so that a start in between doesn't lead in.
 */
const KEY = 'vesaro-acceptance-due';

export function noteAcceptanceDue(isDue: boolean): void {
  if (isDue) writeText(KEY, '1');
  else removeStored(KEY);
}

/** To be awaited before anything reads the session. */
export async function endUnacceptedSession(): Promise<void> {
  if (readText(KEY) === null) return;
  await clearStoredSession();
  removeStored(KEY);
}
