/*
 * Shows one MV type in a dialog, with its cover, texts and tags, and lets the user select it or go
 * back. It holds no state: both outcomes are passed to the caller, which also decides whether the
 * dialog is shown.
 */
import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';
import { imageLoadingProps } from '@/features/mv/imageLoading';
import type { MvType } from '../localizedMvTypes';
import './MvTypeDetailModal.css';

interface MvTypeDetailModalProps {
  mvType: MvType;
  /**
   * Disables only the button that selects the type; the details can still be read and the dialog
   * closed.
   */
  locked: boolean;
  /**
   * Serves both the dialog's own closing and the back button.
   */
  onClose: () => void;
  /**
   * Selecting doesn't call `onClose`, so the caller has to close the dialog itself if it should go
   * away.
   */
  onSelect: (mvType: MvType) => void;
}

export function MvTypeDetailModal({ mvType, locked, onClose, onSelect }: MvTypeDetailModalProps) {
  const { t } = useTranslation('aiMvVideo');
  return (
    <Dialog label={mvType.title} onClose={onClose}>
      <img
        className="mv-type-detail-cover"
        src={mvType.cover}
        alt={mvType.title}
        {...imageLoadingProps(true)}
      />
      <div className="dialog-body mv-type-detail">
        <p className="ai-mv-kicker">{t('creative_direction')}</p>
        <h2>{mvType.title}</h2>
        <p className="mv-type-detail-english" lang="en">
          {mvType.english}
        </p>
        <p className="mv-type-detail-text">{mvType.detail}</p>
        <ul className="mv-type-detail-tags">
          {mvType.tags.map((tag) => (
            <li key={tag}>{tag}</li>
          ))}
        </ul>
      </div>
      <div className="dialog-actions mv-type-detail-actions">
        <button type="button" className="button" onClick={onClose}>
          {t('back')}
        </button>
        <button
          type="button"
          className="button button--primary"
          disabled={locked}
          onClick={() => onSelect(mvType)}
        >
          {t('select_direction')}
        </button>
      </div>
    </Dialog>
  );
}
