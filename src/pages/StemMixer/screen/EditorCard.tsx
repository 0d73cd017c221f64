import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { PauseIcon, PlayIcon } from '@/components/media/mediaIcons';
import { LabeledSlider } from '@/features/audioTools/LabeledSlider';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { horizontal } from '@/lib/gestures/dragIntent';
import { MixCanvas } from '../canvas/MixCanvas';
import { fitViewport, MAX_ZOOM } from '../model/geometry';
import type { StemMixer } from '../store/stemMixer';
import './EditorCard.css';

const WAVE_STYLES = ['half', 'sym'] as const;
const TOOL_DRAG = horizontal({ startPx: 8, dominance: 1.15 });

function CanvasTools({ mixer }: { mixer: StemMixer }) {
  const { t } = useTranslation('stemMixer');
  const waveStyle = useStore(mixer.store, (state) => state.waveStyle);
  const zoom = useStore(mixer.store, (state) => state.zoom);
  const editSpan = useStore(mixer.store, (state) => state.editSpan);

  return (
    <>
      <div className="mixer-chips mixer-wave-styles">
        <span>{t('wave_style')}</span>
        {WAVE_STYLES.map((style) => (
          <button
            key={style}
            type="button"
            className="mixer-chip"
            aria-pressed={style === waveStyle}
            onClick={() => mixer.set({ waveStyle: style })}
          >
            {style === waveStyle && '✓ '}
            {t(`wave_style_${style}`)}
          </button>
        ))}
      </div>
      <div className="mixer-pair mixer-tools">
        <LabeledSlider
          label={t('zoom')}
          valueText={`${zoom.toFixed(1)}×`}
          value={zoom}
          min={1}
          max={MAX_ZOOM}
          step={0.1}
          intent={TOOL_DRAG}
          onChange={(value) => mixer.set(({ viewStart }) => fitViewport(value, viewStart))}
        />
        <LabeledSlider
          label={t('edit_span')}
          valueText={`${editSpan.toFixed(1)}%`}
          value={editSpan}
          min={0.1}
          max={5}
          step={0.1}
          intent={TOOL_DRAG}
          onChange={(value) => mixer.set({ editSpan: value })}
        />
      </div>
    </>
  );
}

function TransportRow({ mixer }: { mixer: StemMixer }) {
  const { t } = useTranslation('stemMixer');
  const playing = useStore(mixer.store, (state) => state.playing);
  const canUndo = useStore(mixer.store, (state) => state.undoStack.length > 0);
  const label = t(playing ? 'transport_pause' : 'transport_play');

  return (
    <div className="mixer-pair">
      <button
        type="button"
        className="button button--primary"
        aria-label={label}
        onClick={mixer.transport.togglePlay}
      >
        {playing ? <PauseIcon /> : <PlayIcon />}
        {label}
      </button>
      <button
        type="button"
        className="button"
        aria-label={t('undo_btn')}
        title={t('undo_btn')}
        disabled={!canUndo}
        onClick={mixer.edits.handleUndo}
      >
        ↶ {t('undo_btn')}
      </button>
    </div>
  );
}

export function EditorCard({ mixer }: { mixer: StemMixer }) {
  const { t } = useTranslation('stemMixer');
  const hasTracks = useStore(mixer.store, (state) => state.tracks.length > 0);
  const loadingSource = useStore(mixer.store, (state) => state.loadingSource);

  return (
    <ToolCard number="02" title={t('editor_title')}>
      {hasTracks && <CanvasTools mixer={mixer} />}
      <div className="mixer-canvas">
        {hasTracks && <MixCanvas mixer={mixer} />}
        {(loadingSource || !hasTracks) && (
          <p role="status">{t(loadingSource ? 'loading' : 'empty_editor')}</p>
        )}
      </div>
      {hasTracks && <TransportRow mixer={mixer} />}
    </ToolCard>
  );
}
