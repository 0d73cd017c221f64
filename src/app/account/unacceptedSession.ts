import { readText, removeStored, writeText } from '@/lib/storage/storedRecord';
import { clearStoredSession } from '@/platform/storedSession';

/**
 * A sign-in is complete only when the acceptance of the agreements is recorded, but its session is stored
 * before that. This marks such a session, so that a restart in between doesn't sign the user in.
 */
const KEY = 'vesaro-acceptance-due';

export function noteAcceptanceDue(isDue: boolean): void {
  if (isDue) writeText(KEY, '1');
  else removeStored(KEY);
}

/** Records the acceptance after a sign-in. If that fails, the new session is ended. */
export async function recordAcceptance(
  record: () => Promise<void>,
  signOut: () => Promise<void>,
): Promise<void> {
  noteAcceptanceDue(true);
  try {
    await record();
  } catch (error) {
    await signOut();
    throw error;
  } finally {
    noteAcceptanceDue(false);
  }
}

/** Await this before anything reads the session. */
export async function endUnacceptedSession(): Promise<void> {
  if (readText(KEY) === null) return;
  await clearStoredSession();
  removeStored(KEY);
}
