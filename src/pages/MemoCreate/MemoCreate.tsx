import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { MemoBackButton } from '@/features/memo/MemoBackButton';
import { closeTopLayer } from '@/lib/dom/layers';
import { useToast } from '@/lib/react/useToast';
import { DiaryDock } from './canvas/DiaryDock';
import { MemoCanvas } from './canvas/MemoCanvas';
import { DiarySheet } from './capture/DiarySheet';
import { MemoVoiceRecorder } from './capture/MemoVoiceRecorder';
import { ModeButtons } from './capture/ModeButtons';
import type { VoiceRecording } from './capture/voiceCapture';
import { LassoCropEditor } from './dialogs/LassoCropEditor';
import { MemoCard } from './dialogs/MemoCard';
import { TitleDialog } from './dialogs/TitleDialog';
import { confirmCrop } from './editor/canvas';
import { dropRecording, keepRecording, readKeptRecording } from './editor/recordingDraft';
import { type MemoDraft, saveMemo } from './editor/saveMemo';
import type { MemoMode } from './editor/state';
import { useEditor } from './editor/useEditor';
import { type GroupDialogMode, ImageGroupDialog } from './groups/ImageGroupDialog';
import { MemoFirstGuide } from './guide/MemoFirstGuide';
import { MemoVault } from './MemoVault';
import { ParticleControlPanel } from './panel/ParticleControlPanel';
import '@/features/memo/memoTheme.css';
import './MemoCreate.css';

const ERROR_TOAST_MS = 3000;
const INFO_TOAST_MS = 1800;
const HELP_PARAGRAPHS = ['p1', 'p2', 'p3'] as const;

/** The editor for a new memo: images as particles, and a text or a recording for the current image. */
export default function MemoCreate({ defaultMode = 'diary' }: { defaultMode?: MemoMode }) {
  const { t } = useTranslation('memo');
  const store = useEditor();
  const panelOpen = useStore(store, (state) => state.panelOpen);
  const pendingUpload = useStore(store, (state) => state.pendingUpload);
  const hasImage = useStore(store, (state) => state.images.length > 0);
  const progressText = useStore(store, (state) => state.progressText);
  const isCanvasRestored = useStore(store, (state) => state.isCanvasRestored);
  const failure = useStore(store, (state) => state.failure);
  const [mode, setMode] = useState(defaultMode);
  const [isCapturing, setCapturing] = useState(false);
  const [draft, setDraft] = useState<MemoDraft | null>(null);
  const [vaultOpen, setVaultOpen] = useState(false);
  const [helpOpen, setHelpOpen] = useState(false);
  const [groupDialogMode, setGroupDialogMode] = useState<GroupDialogMode | null>(null);
  const errorToast = useToast(ERROR_TOAST_MS);
  const infoToast = useToast(INFO_TOAST_MS);

  const showError = errorToast.show;
  useEffect(() => {
    if (failure) showError(failure.text);
  }, [failure, showError]);

  // Asks for the name of a recording that had none when the app was closed, once the images are shown.
  useEffect(() => {
    if (!isCanvasRestored) return;
    void readKeptRecording().then((recording) => {
      if (recording) setDraft((current) => current ?? { mode: 'voice', recording });
    });
  }, [isCanvasRestored]);

  const infoText = progressText || infoToast.toast?.message;
  const areControlsHidden = panelOpen || vaultOpen;
  const isRecording = mode === 'voice' && isCapturing;
  const isCovered = vaultOpen || pendingUpload !== null;
  const hasMessage = Boolean(infoText || errorToast.toast);
  const isDialogOpen = draft !== null || helpOpen;
  const needsGuide = mode === 'diary' && isCanvasRestored && !hasImage && !isCovered && !isDialogOpen;
  const isInUse = isCapturing || panelOpen || groupDialogMode !== null || hasMessage;

  function openGroupDialog(dialogMode: GroupDialogMode): void {
    store.setState({ panelOpen: false });
    setGroupDialogMode(dialogMode);
  }

  function nameRecording(recording: VoiceRecording): void {
    if (recording.blob.size > 0) {
      void keepRecording(recording);
      setDraft({ mode: 'voice', recording });
    } else errorToast.show(t('create.toast_empty'));
  }

  function cancelNaming(): void {
    if (draft?.mode === 'diary') store.setState({ isSheetOpen: true });
    else void dropRecording();
    setDraft(null);
  }

  function save(memo: MemoDraft, title: string): void {
    setDraft(null);
    void saveMemo(store, memo, title, infoToast.show);
  }

  return (
    <div>
      <main className="memo-diary-page memo-theme">
        <h1 className="memo-create-brand">{t(`create.brand_${mode}`)}</h1>
        <MemoCanvas store={store} isCapturing={isCapturing} isCovered={isCovered} />
        <DiaryDock
          onGalleryClick={() => setVaultOpen(true)}
          onHelpClick={() => setHelpOpen(true)}
          onSettingsClick={() => store.setState({ panelOpen: !panelOpen })}
        />
        <MemoBackButton hidden={areControlsHidden} onClick={isRecording ? closeTopLayer : undefined} />
        {!areControlsHidden && !isRecording && <ModeButtons mode={mode} onChange={setMode} />}
        {mode === 'diary' ? (
          <DiarySheet
            store={store}
            isHidden={areControlsHidden}
            onSave={(text) => setDraft({ mode, text })}
            onOpenChange={setCapturing}
          />
        ) : (
          <MemoVoiceRecorder
            hidden={areControlsHidden}
            onComplete={nameRecording}
            onHidden={keepRecording}
            onStateChange={(state) => setCapturing(state === 'recording')}
            onError={errorToast.show}
          />
        )}
        <ParticleControlPanel store={store} onOpenImageGroups={openGroupDialog} />
        <div className="memo-create-toasts">
          {errorToast.toast && <p role="alert">{errorToast.toast.message}</p>}
          {infoText && <p role="status">{infoText}</p>}
        </div>
        {needsGuide && <MemoFirstGuide isPaused={isInUse} />}
      </main>

      <MemoVault isOpen={vaultOpen} onClose={() => setVaultOpen(false)} />
      {pendingUpload && (
        <LassoCropEditor
          key={pendingUpload.sourceHash}
          image={pendingUpload.image}
          onConfirm={(points) => confirmCrop(store, points)}
          onCancel={() => store.setState({ pendingUpload: null })}
        />
      )}
      {groupDialogMode && (
        <ImageGroupDialog
          store={store}
          mode={groupDialogMode}
          announce={infoToast.show}
          onClose={() => setGroupDialogMode(null)}
        />
      )}
      {draft && (
        <TitleDialog mode={draft.mode} onSave={(title) => save(draft, title)} onCancel={cancelNaming} />
      )}
      {helpOpen && (
        <MemoCard
          title={t(`create.help_${mode}_title`)}
          paragraphs={HELP_PARAGRAPHS.map((paragraph) => t(`create.help_${mode}_${paragraph}`))}
          onClose={() => setHelpOpen(false)}
        />
      )}
    </div>
  );
}
