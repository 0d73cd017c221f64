import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { EnlargeIcon, ShrinkIcon } from '@/components/media/mediaIcons';
import './EntryEditor.css';

interface EntryEditorProps {
  date: string;
  draft: string;
  /** Fills the whole screen instead of a panel at the bottom. */
  isWide: boolean;
  onDraftChange(draft: string): void;
  onToggleWide(): void;
  onCancel(): void;
  onSave(): void;
}

export function EntryEditor(props: EntryEditorProps) {
  const { date, draft, isWide, onDraftChange, onToggleWide, onCancel, onSave } = props;
  const { t } = useTranslation('memo');
  const field = useRef<HTMLTextAreaElement>(null);

  useEffect(() => {
    const end = field.current?.value.length ?? 0;
    field.current?.focus();
    field.current?.setSelectionRange(end, end);
  }, []);

  return (
    <div className={isWide ? 'memo-editor memo-editor--wide' : 'memo-editor'}>
      <div className="memo-editor-head">
        <span>{date}</span>
        <button
          type="button"
          className="icon-button"
          aria-label={t(isWide ? 'vault.exit_fullscreen' : 'vault.fullscreen_edit')}
          onClick={() => {
            onToggleWide();
            field.current?.focus();
          }}
        >
          {isWide ? <ShrinkIcon /> : <EnlargeIcon />}
        </button>
      </div>
      <textarea
        ref={field}
        className="memo-editor-field"
        aria-label={t('vault.edit')}
        placeholder={t('vault.edit_placeholder')}
        value={draft}
        onChange={(event) => onDraftChange(event.target.value)}
      />
      <div className="memo-editor-actions" data-bottom-bar>
        <button type="button" className="button" onClick={onCancel}>
          {t('vault.cancel')}
        </button>
        <button type="button" className="button button--primary" disabled={!draft.trim()} onClick={onSave}>
          {t('vault.save')}
        </button>
      </div>
    </div>
  );
}
