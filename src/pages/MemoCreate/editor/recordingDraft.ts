import { accountScopeId } from '@/platform/storedSession';
import { getDiaryEntriesRaw } from '@/services/memo/diaryStore';
import { getVoiceBlob, putVoiceBlob, removeVoiceBlob } from '@/services/memo/voiceCache';
import type { VoiceRecording } from '../capture/voiceCapture';

/* A recording that isn't named yet. It survives a restart of the app, like a diary text. */

const draftId = (): string => `draft_${accountScopeId()}`;

export const keepRecording = (recording: VoiceRecording): Promise<void> =>
  putVoiceBlob({ id: draftId(), ...recording, createdAt: Date.now() });

/** Null if it is a memo already, whose draft stays only because a full storage has refused the memo. */
export async function readKeptRecording(): Promise<VoiceRecording | null> {
  const kept = await getVoiceBlob(draftId());
  const unsent = getDiaryEntriesRaw().filter(({ kind, pendingSync }) => kind === 'voice' && pendingSync);
  const recordings = await Promise.all(unsent.map(({ id, storageKey = id }) => getVoiceBlob(storageKey)));
  if (recordings.some((memo) => memo?.blob === kept?.blob)) return null;
  return kept && { blob: kept.blob, mimeType: kept.mimeType, durationMs: kept.durationMs };
}

/** With `recording`, only if no newer one has replaced it. */
export async function dropRecording(recording?: VoiceRecording): Promise<void> {
  const kept = recording && (await getVoiceBlob(draftId()));
  if (kept?.blob === recording?.blob) await removeVoiceBlob(draftId());
}
