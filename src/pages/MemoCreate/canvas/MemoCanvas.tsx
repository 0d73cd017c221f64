import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { MemoIcon } from '@/features/memo/MemoIcon';
import { ParticleStage } from '@/features/particles/ParticleStage';
import { useFileChooser } from '@/lib/react/useFileChooser';
import { openCropEditor, swipeImages } from '../editor/canvas';
import { zoomTo } from '../editor/look';
import type { EditorStore } from '../editor/state';
import './MemoCanvas.css';

interface MemoCanvasProps {
  store: EditorStore;
  /** The user is writing a text or recording. */
  isCapturing: boolean;
  /** Something else fills the screen. */
  isCovered: boolean;
}

function UploadCard({ onClick }: { onClick(): void }) {
  const { t } = useTranslation('memo');
  return (
    <div className="memo-upload-area">
      <button type="button" className="memo-upload-card" data-guide="memo-upload" onClick={onClick}>
        <span>
          <MemoIcon name="upload" size={24} />
        </span>
        {t('create.empty_title')}
        <small>{t('create.empty_sub')}</small>
      </button>
    </div>
  );
}

/** The stage with its images, or an invitation to add the first one. */
export function MemoCanvas({ store, isCapturing, isCovered }: MemoCanvasProps) {
  const { t, i18n } = useTranslation('memo');
  const {
    images,
    isCanvasRestored,
    currentIndex,
    densityFalloff,
    danceStrength,
    panelOpen,
    resetViewCounter,
  } = useStore(store);
  const [particleCount, setParticleCount] = useState(0);
  // Not inside the card, which disappears when the stored images arrive: the system's picker
  // may be open then.
  const chooser = useFileChooser({
    accept: 'image/*',
    onChoose: ([file]) => openCropEditor(store, file),
  });

  return (
    <>
      <ParticleStage
        className="memo-canvas-stage"
        images={images}
        currentIndex={currentIndex}
        densityFalloff={densityFalloff}
        danceStrength={danceStrength}
        isSettingsOpen={panelOpen}
        isVoiceOpen={isCapturing}
        paused={isCovered || images.length === 0}
        scaleSprites
        resetViewTrigger={resetViewCounter}
        onParticleCountChange={setParticleCount}
        onSwipe={(direction) => swipeImages(store, direction)}
        onPinchZoom={(distance) => zoomTo(store, distance)}
      />
      <input {...chooser.inputProps} />
      {images.length === 0 &&
        (isCanvasRestored ? (
          <UploadCard onClick={chooser.open} />
        ) : (
          <p className="memo-canvas-loading" role="status">
            {t('vault.loading')}
          </p>
        ))}
      <footer className="memo-canvas-footer">
        {images.length > 1 && (
          <div className="memo-canvas-dots">
            {images.map(({ id }, index) => (
              <button
                key={id}
                type="button"
                aria-label={t('panel.image_count', { cur: index + 1, total: images.length })}
                aria-current={index === currentIndex}
                onClick={() => store.setState({ currentIndex: index })}
              />
            ))}
          </div>
        )}
        {particleCount.toLocaleString(i18n.resolvedLanguage)} · {t('create.particles')}
      </footer>
    </>
  );
}
