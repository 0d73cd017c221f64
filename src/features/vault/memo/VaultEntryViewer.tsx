import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { Overlay } from '@/components/overlays/Overlay';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { announce } from '@/lib/dom/announce';
import { markMemoEdit } from '@/services/memo/diaryStore';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { useKeptState } from '@/state/keptState';
import { CrossIcon } from '../icons';
import { EntryEditor } from './EntryEditor';
import { memoEntryDateText } from './entryDate';
import { VaultEntryAudioBar } from './VaultEntryAudioBar';
import { VaultParticleViewer } from './VaultParticleViewer';
import './VaultEntryViewer.css';

export interface VaultEntryViewerProps {
  entry: DiaryEntry;
  onClose(): void;
  onDelete(id: string): void;
  /** Called with the edited text. Without it, edits aren't saved. */
  onEdit?(id: string, text: string): void;
}

/** Shows one memo over the whole screen. The caller handles saved edits and deletions. */
export function VaultEntryViewer({ entry, onClose, onDelete, onEdit }: VaultEntryViewerProps) {
  const { t } = useTranslation('memo');
  const [dialog, setDialog] = useState<'delete' | 'image' | null>(null);
  const saved = entry.text ?? '';
  const [draft, setDraft, forgetDraft] = useKeptState(`memo:${entry.id}`, saved);
  const isEdited = draft.trim() !== (entry.editBase ?? saved).trim();
  // After a reload, an unfinished edit continues.
  const [editor, setEditor] = useState<'panel' | 'wide' | null>(isEdited ? 'panel' : null);
  const [isOldDraft] = useState(isEdited && entry.editBase === undefined);
  // Drafts of old app versions don't know what they were typed over.
  useEffect(() => {
    if (isOldDraft) markMemoEdit(entry.id, null);
  }, [isOldDraft, entry.id]);
  const [close, discardQuestion] = useDiscardQuestion(isEdited, () => {
    discardEdit();
    onClose();
  });
  const date = memoEntryDateText(entry);
  const title = entry.title || t('vault.untitled');

  // Escape closes only the editor and keeps the draft, so that an accidental press loses nothing.
  const stepBack = () => (editor ? setEditor(editor === 'wide' ? 'panel' : null) : close());

  function type(text: string) {
    if (entry.editBase === undefined) markMemoEdit(entry.id, saved);
    setDraft(text);
  }

  function discardEdit() {
    forgetDraft();
    markMemoEdit(entry.id);
    setEditor(null);
  }

  function saveEdit() {
    onEdit?.(entry.id, draft.trim());
    announce(t('create.toast_saved'));
    forgetDraft();
    setEditor(null);
  }

  function confirmDelete() {
    onDelete(entry.id);
    onClose();
  }

  return (
    <Overlay className="memo-viewer-overlay theme-dark" lockScroll closeOnBackdrop={false} onClose={stepBack}>
      <div className="memo-viewer" role="dialog" aria-modal="true" aria-label={title}>
        <header className="memo-viewer-bar">
          <button type="button" className="memo-viewer-close" aria-label={t('vault.close')} onClick={close}>
            <CrossIcon />
          </button>
          {!editor && (
            <>
              <button type="button" onClick={() => setEditor('panel')}>
                {t('vault.edit')}
              </button>
              <button type="button" className="memo-viewer-delete" onClick={() => setDialog('delete')}>
                {t('vault.delete')}
              </button>
            </>
          )}
        </header>

        <div className="memo-viewer-scroll">
          <div className="memo-viewer-stage">
            {(entry.image || entry.isPartial || entry.kind === 'voice') && (
              <VaultParticleViewer
                itemId={entry.id}
                fallbackImage={entry.image}
                className="memo-viewer-image"
                label={title}
                onClickFullscreen={() => setDialog(entry.image ? 'image' : null)}
              />
            )}
          </div>
          {!editor && <EntryText entry={entry} date={date} />}
        </div>

        {editor && (
          <EntryEditor
            date={date}
            draft={draft}
            isWide={editor === 'wide'}
            onDraftChange={type}
            onToggleWide={() => setEditor(editor === 'wide' ? 'panel' : 'wide')}
            onCancel={discardEdit}
            onSave={saveEdit}
          />
        )}
      </div>

      {discardQuestion}
      <ConfirmDialog
        open={dialog === 'delete'}
        title={t('vault.confirm_delete_diary_title')}
        message={t('vault.confirm_delete_desc')}
        warning=""
        danger
        cancelLabel={t('vault.cancel')}
        confirmLabel={t('vault.delete')}
        onCancel={() => setDialog(null)}
        onConfirm={confirmDelete}
      />
      {dialog === 'image' && (
        <ImageViewer
          label={date}
          images={[{ src: entry.image }]}
          closeLabel={t('vault.close')}
          onClose={() => setDialog(null)}
        />
      )}
    </Overlay>
  );
}

function EntryText({ entry, date }: { entry: DiaryEntry; date: string }) {
  const isVoice = entry.kind === 'voice';
  return (
    <article className="memo-viewer-body">
      <p className="memo-viewer-date">
        {date}
        {isVoice && <span className="memo-viewer-kind">VOICE</span>}
      </p>
      {entry.title && <h2 className="memo-viewer-title">{entry.title}</h2>}
      {entry.text && <p className="memo-viewer-text">{entry.text}</p>}
      {(isVoice || entry.audioUrl) && <VaultEntryAudioBar key={entry.id} entry={entry} />}
    </article>
  );
}
