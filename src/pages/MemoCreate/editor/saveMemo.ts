import { randomUuid } from '@/lib/crypto/randomUuid';
import type { CanvasImage } from '@/services/memo/canvas/load';
import { saveDiaryEntry, setDiaryPendingSync } from '@/services/memo/diaryStore';
import {
  type ImageIds,
  type MemoUpload,
  saveDiaryMemoToCloud,
  saveVoiceMemoToCloud,
} from '@/services/memo/memoUpload';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { putVoiceBlob } from '@/services/memo/voiceCache';
import { i18next } from '@/texts/setup';
import { VOICE_BITRATE, type VoiceRecording } from '../capture/voiceCapture';
import { captureMemoCover } from './captureMemoCover';
import { patchEntry } from './entries';
import { currentImage, type EditorStore, patchImage } from './state';

/** A text or a recording that waits for its title. */
export type MemoDraft = { mode: 'diary'; text: string } | { mode: 'voice'; recording: VoiceRecording };

type Upload = MemoUpload & { image: CanvasImage };

/** Takes all that the memo needs of the canvas now: the user may edit on during the upload. */
function snapshotMemo(store: EditorStore, titleText: string): { entry: DiaryEntry; upload?: Upload } {
  const state = store.getState();
  const { densityFalloff, danceStrength } = state;
  const image = currentImage(state);
  const id = randomUuid();
  const now = new Date().toISOString();
  const title = titleText.trim() || i18next.t('create.untitled', { ns: 'memo' });
  const cover = captureMemoCover();
  return {
    entry: { id, createdAt: now, updatedAt: now, title, image: cover },
    upload: image && {
      itemId: id,
      title,
      image,
      globalParams: { densityFalloff, danceStrength },
      coverDataUrl: cover,
    },
  };
}

async function keepOnDevice(store: EditorStore, entry: DiaryEntry): Promise<void> {
  store.setState(({ entries }) => ({ entries: [entry, ...entries] }));
  await saveDiaryEntry(entry).then(
    (entries) => store.setState({ entries }),
    () => {},
  );
}

/** The next memo of this image reuses its asset and its crop. */
function rememberImageIds(
  store: EditorStore,
  { image }: Upload,
  { imageAssetId, imageCropId }: ImageIds,
): void {
  patchImage(store, image.id, { imageAssetId, imageCropId });
}

async function saveDiary(store: EditorStore, titleText: string, text: string): Promise<void> {
  const { entry, upload } = snapshotMemo(store, titleText);
  await keepOnDevice(store, { ...entry, text, pendingSync: true });
  if (!upload?.image.compressedBlob) return;
  const result = await saveDiaryMemoToCloud(upload, text);
  if (!result.ok) return;
  setDiaryPendingSync(entry.id, false);
  patchEntry(store, entry.id, { pendingSync: false });
  rememberImageIds(store, upload, result);
}

/** Resolves to the recording's asset id, if the memo has reached the server. */
async function uploadVoice(
  store: EditorStore,
  upload: Upload | undefined,
  recording: VoiceRecording,
): Promise<string | undefined> {
  if (!upload?.image.compressedBlob && !upload?.image.imageAssetId) {
    console.warn('[MemoCreate] voice cloud save skipped: image blob unavailable', {
      hasCurrentItem: Boolean(upload),
      hasImageAssetId: false,
      currentIndex: store.getState().currentIndex,
    });
    return undefined;
  }
  store.setState({ progressText: i18next.t('create.toast_uploading', { ns: 'memo' }) });
  const result = await saveVoiceMemoToCloud(upload, { ...recording, bitrate: VOICE_BITRATE });
  if (!result.ok) {
    console.warn('[MemoCreate] voice cloud save failed', {
      error: result.error,
      audioMime: recording.mimeType,
      audioSizeBytes: recording.blob.size,
    });
    return undefined;
  }
  rememberImageIds(store, upload, result);
  return result.audioAssetId;
}

async function saveVoice(store: EditorStore, titleText: string, recording: VoiceRecording): Promise<string> {
  const { entry, upload } = snapshotMemo(store, titleText);
  store.setState({ progressText: i18next.t('create.toast_saving', { ns: 'memo' }) });
  await putVoiceBlob({ id: entry.id, ...recording, createdAt: Date.now() });
  const audioAssetId = await uploadVoice(store, upload, recording);
  await keepOnDevice(store, {
    ...entry,
    kind: 'voice',
    text: '',
    audioUrl: '',
    audioAssetId,
    durationMs: recording.durationMs,
    mimeType: recording.mimeType,
    storageKey: entry.id,
    pendingSync: !audioAssetId,
  });
  store.setState({ progressText: '' });
  return i18next.t(audioAssetId ? 'create.toast_saved' : 'create.toast_saved_local', { ns: 'memo' });
}

/** Keeps the memo on the device and uploads it with the current image. Only a voice memo announces its outcome. */
export async function saveMemo(
  store: EditorStore,
  draft: MemoDraft,
  titleText: string,
  announce: (text: string) => void,
): Promise<void> {
  if (draft.mode === 'diary') await saveDiary(store, titleText, draft.text);
  else announce(await saveVoice(store, titleText, draft.recording));
}
