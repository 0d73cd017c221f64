import { within } from '@/lib/async/timeLimit';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { announce } from '@/lib/dom/announce';
import { currentDiaryList } from '@/services/memo/diaryList';
import { saveDiaryEntry } from '@/services/memo/diaryStore';
import { type MemoIds, memoImageOf } from '@/services/memo/memoUpload';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { keepMemoUpload, sendNewMemo } from '@/services/memo/unsentMemos';
import { putVoiceBlob } from '@/services/memo/voiceCache';
import { i18next } from '@/texts/setup';
import type { VoiceRecording } from '../capture/voiceCapture';
import { captureMemoCover } from './captureMemoCover';
import { takeDiaryText } from './diaryDraft';
import { dropRecording } from './recordingDraft';
import { currentImage, type EditorStore, patchImage } from './state';

/** A text or a recording that isn't named yet. */
export type MemoDraft = { mode: 'diary'; text: string } | { mode: 'voice'; recording: VoiceRecording };

/** After this time, the user is told that the memo is on the device, while its upload continues. */
const QUIET_LIMIT_MS = 2000;
/** The same where the progress is shown meanwhile. */
const PROGRESS_LIMIT_MS = 20_000;

/** The message about how far the memo has come. */
type Outcome =
  | 'create.toast_saved'
  | 'create.toast_saved_uploading'
  | 'create.toast_saved_local'
  | 'create.toast_storage_full';

interface NewMemo {
  id: string;
  /** False if the storage is full. The memo is then in memory, until the next change can be stored. */
  isStored: boolean;
  send(): Promise<MemoIds>;
}

type MemoFields = Pick<DiaryEntry, 'kind' | 'text' | 'audioUrl' | 'durationMs' | 'mimeType' | 'storageKey'>;

/** Stores the memo, marked as unsent. The user may change the canvas before it is sent. */
async function keepOnDevice(
  store: EditorStore,
  id: string,
  titleText: string,
  fields: MemoFields,
): Promise<NewMemo> {
  const state = store.getState();
  const { densityFalloff, danceStrength } = state;
  const image = currentImage(state);
  const now = new Date().toISOString();
  const title = titleText.trim() || i18next.t('create.untitled', { ns: 'memo' });
  const cover = captureMemoCover();
  const entry = { id, createdAt: now, updatedAt: now, title, image: cover, ...fields, pendingSync: true };
  await keepMemoUpload({
    id,
    title,
    image: image ? memoImageOf(image) : null,
    globalParams: { densityFalloff, danceStrength },
    coverDataUrl: cover,
  });
  const isStored = await saveDiaryEntry(entry).then(
    () => true,
    () => false,
  );

  return {
    id,
    isStored,
    async send() {
      const ids = await sendNewMemo(id);
      // The next memo of this image reuses its asset and its crop.
      const { imageAssetId, imageCropId } = ids;
      if (image) patchImage(store, image.id, { imageAssetId, imageCropId });
      return ids;
    },
  };
}

/** `dropDraft` removes the device's copy of what was typed or recorded, once there is another one. */
async function send(memo: NewMemo, dropDraft: () => void, limitMs: number): Promise<Outcome> {
  const { id, isStored } = memo;
  if (isStored) dropDraft();
  else currentDiaryList().onceKept(id, dropDraft);
  try {
    const ids = await within(navigator.onLine ? limitMs : 0, memo.send(), () => null);
    if (ids) return 'create.toast_saved';
    return isStored ? 'create.toast_saved_uploading' : 'create.toast_storage_full';
  } catch (error) {
    console.warn('[MemoCreate] cloud save failed', error);
    return isStored ? 'create.toast_saved_local' : 'create.toast_storage_full';
  }
}

async function saveDiary(store: EditorStore, titleText: string, text: string): Promise<Outcome> {
  const dropDraft = takeDiaryText(store);
  const memo = await keepOnDevice(store, randomUuid(), titleText, { text });
  return send(memo, dropDraft, QUIET_LIMIT_MS);
}

async function saveVoice(store: EditorStore, titleText: string, recording: VoiceRecording): Promise<Outcome> {
  const id = randomUuid();
  const { durationMs, mimeType } = recording;
  store.setState({ progressText: i18next.t('create.toast_saving', { ns: 'memo' }) });
  await putVoiceBlob({ id, ...recording, createdAt: Date.now() });
  const fields: MemoFields = { kind: 'voice', text: '', audioUrl: '', durationMs, mimeType, storageKey: id };
  const memo = await keepOnDevice(store, id, titleText, fields);
  store.setState({ progressText: i18next.t('create.toast_uploading', { ns: 'memo' }) });
  const outcome = await send(memo, () => void dropRecording(recording), PROGRESS_LIMIT_MS);
  store.setState({ progressText: '' });
  return outcome;
}

/**
 * Stores the memo on the device and uploads it with the current image. The screen shows no message for a diary text
 * that was uploaded.
 */
export async function saveMemo(
  store: EditorStore,
  draft: MemoDraft,
  titleText: string,
  showToast: (text: string) => void,
): Promise<void> {
  const isVoice = draft.mode === 'voice';
  const outcome = isVoice
    ? await saveVoice(store, titleText, draft.recording)
    : await saveDiary(store, titleText, draft.text);
  const tell = isVoice || outcome !== 'create.toast_saved' ? showToast : announce;
  tell(i18next.t(outcome, { ns: 'memo' }));
}
