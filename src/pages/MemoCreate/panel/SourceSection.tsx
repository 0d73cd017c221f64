/*
 * Lets the user add an image from a file and delete the current one. A chosen file goes to the
 * crop editor first. Deleting takes two steps: the button only opens the confirmation, and the
 * store changes after the user agrees.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { MemoIcon } from '@/features/memo/MemoIcon';
import { useFileChooser } from '@/lib/react/useFileChooser';
import { deleteCurrentImage, openCropEditor } from '../editor/canvas';
import type { EditorStore } from '../editor/state';
import { DeleteConfirmation } from './DeleteConfirmation';
import { PanelButton, PanelRow, PanelSection } from './PanelSection';
import './SourceSection.css';

export function SourceSection({ store }: { store: EditorStore }) {
  const { t } = useTranslation('memo');
  // The store counts from 0 and the text from 1: index 0 of three images reads as 1 and 3.
  const cur = useStore(store, (state) => state.currentIndex + 1);
  // At 0, the row with the count and the delete button disappears, so there is nothing to delete
  // by mistake.
  const total = useStore(store, (state) => state.images.length);
  const [isConfirming, setConfirming] = useState(false);
  const chooser = useFileChooser({
    accept: 'image/jpeg,image/png',
    // Takes the first chosen file and ignores others.
    onChoose: ([file]) => openCropEditor(store, file),
  });

  return (
    <PanelSection label={t('panel.source')}>
      <input {...chooser.inputProps} />
      <button type="button" className="particle-upload" onClick={chooser.open}>
        <MemoIcon name="upload" />
        {t('panel.upload_btn')}
        <small>{t('panel.upload_hint')}</small>
      </button>
      {total > 0 && (
        <PanelRow>
          <p>{t('panel.image_count', { cur, total })}</p>
          <PanelButton onClick={() => setConfirming(true)}>🗑 {t('panel.delete')}</PanelButton>
        </PanelRow>
      )}
      {isConfirming && (
        <DeleteConfirmation
          title={t('panel.confirm_del_image_title')}
          message={t('panel.confirm_del_image_msg', { cur, total })}
          onDelete={() => deleteCurrentImage(store)}
          onClose={() => setConfirming(false)}
        />
      )}
    </PanelSection>
  );
}
