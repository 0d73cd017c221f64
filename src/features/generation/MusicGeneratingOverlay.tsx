import { memo, useId } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { Overlay } from '@/components/overlays/Overlay';
import { lineWaits } from '@/services/api/lineWaits';
import type { TextKey } from '@/texts/keys';
import { StarNetworkCanvas } from './StarNetworkCanvas';
import './MusicGeneratingOverlay.css';

interface MusicGeneratingOverlayProps {
  visible: boolean;
  /** "queued", "reconciling" and "overdue" have their own texts; any other value shows as generating. */
  status?: string;
  /** How many of several songs are ready, such as "1/3". */
  finished?: string;
  /** Without it there is no cancel button. */
  onCancel?: () => void;
}

const STATUS_TEXTS: Record<string, TextKey<'music'>> = {
  queued: 'music_queue_waiting',
  reconciling: 'music_queue_reconciling',
  overdue: 'music_queue_overdue',
};

/** Covers the page while songs are being generated. */
export const MusicGeneratingOverlay = memo(function MusicGeneratingOverlay({
  visible,
  status = 'generating',
  finished,
  onCancel,
}: MusicGeneratingOverlayProps) {
  const { t } = useTranslation('music');
  const statusId = useId();
  const isWaitingForLine = useStore(lineWaits, (waits) => waits.size > 0);
  if (!visible) return null;

  return (
    <Overlay className="music-generating" passesBack>
      <StarNetworkCanvas className="music-generating-canvas" />
      <div className="music-generating-mark" aria-hidden="true">
        <span>VESARO</span>
        <span className="music-generating-rule" />
        <small>MUSIC</small>
      </div>
      <div className="music-generating-panel" role="dialog" aria-modal="true" aria-labelledby={statusId}>
        <p id={statusId} className="music-generating-status" aria-live="polite">
          {t(isWaitingForLine ? 'music_queue_offline' : (STATUS_TEXTS[status] ?? 'generating_status'))}
        </p>
        {finished && (
          <span className="music-generating-finished" role="status">
            {finished}
          </span>
        )}
        <div className="music-generating-track" role="progressbar" aria-labelledby={statusId} />
        {onCancel && (
          <button type="button" className="music-generating-cancel" onClick={() => onCancel()}>
            {t('music_queue_cancel')}
          </button>
        )}
      </div>
    </Overlay>
  );
});
