import { type CSSProperties, type MouseEvent, memo, type PointerEvent } from 'react';
import { useTranslation } from 'react-i18next';
import type { StemTrack } from '../model/track';
import type { StemMixer } from '../store/stemMixer';
import { TrackControls } from './TrackControls';

interface TrackStripProps {
  mixer: StemMixer;
  track: StemTrack;
  isSelected: boolean;
  isDragged: boolean;
  isTarget: boolean;
  onHandlePress: (event: PointerEvent, trackId: string) => void;
}

export const TrackStrip = memo(function TrackStrip(props: TrackStripProps) {
  const { mixer, track, isSelected, isDragged, isTarget, onHandlePress } = props;
  const { t } = useTranslation('stemMixer');
  const { t: tCommon } = useTranslation('common');
  const { id, included, visible, expanded } = track;
  const select = () => mixer.edits.selectTrack(id);
  const includeLabel = t(included ? 'ch_included' : 'ch_excluded');
  const nameButton = (text: string) => `${text} · ${track.title}`;

  function toggle(flag: 'included' | 'visible' | 'expanded'): void {
    mixer.edits.updateTrack(id, { [flag]: !track[flag] });
    if (flag === 'expanded' || !track[flag]) select();
  }

  function selectUnlessControl({ target }: MouseEvent): void {
    if (!(target as Element).closest('button, .mixer-strip-controls')) select();
  }

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the title is the keyboard's way to select.
    <li
      className="mixer-strip"
      style={{ '--track-color': track.color } as CSSProperties}
      data-track-id={id}
      data-selected={isSelected}
      data-included={included}
      data-dragged={isDragged}
      data-target={isTarget}
      onClick={selectUnlessControl}
    >
      <div className="mixer-strip-head">
        <button
          type="button"
          className="mixer-strip-handle"
          aria-label={nameButton(t('ch_reorder'))}
          title={t('ch_reorder')}
          onPointerDown={(event) => onHandlePress(event, id)}
        >
          <svg viewBox="0 0 16 16" aria-hidden="true">
            <path d="M2 4h12M2 8h12M2 12h12" />
          </svg>
        </button>
        <button
          type="button"
          className="mixer-strip-check"
          aria-label={nameButton(includeLabel)}
          title={includeLabel}
          aria-pressed={included}
          onClick={() => toggle('included')}
        >
          <span>{included && '✓'}</span>
        </button>
        <button
          type="button"
          className="mixer-strip-title"
          dir="auto"
          aria-current={isSelected}
          onClick={select}
        >
          {track.title}
        </button>
        <button
          type="button"
          className="mixer-chip"
          aria-label={nameButton(t(visible ? 'ch_visible' : 'ch_hidden'))}
          aria-pressed={visible}
          disabled={!included}
          onClick={() => toggle('visible')}
        >
          {t(visible ? 'ch_visible' : 'ch_hidden')}
        </button>
        <button
          type="button"
          className="mixer-strip-fold"
          aria-label={nameButton(t(expanded ? 'ch_collapse' : 'ch_expand'))}
          aria-expanded={expanded}
          onClick={() => toggle('expanded')}
        >
          <svg viewBox="0 0 16 16" aria-hidden="true">
            <path d="m3 6 5 5 5-5" />
          </svg>
        </button>
        {track.loading && (
          <span className="mixer-strip-mark" role="img" aria-label={t('loading')}>
            …
          </span>
        )}
        {track.error && (
          <button
            type="button"
            className="mixer-strip-mark"
            aria-label={nameButton(`${t('err_load')} · ${tCommon('btn.retry')}`)}
            data-error
            onClick={mixer.retryStems}
          >
            ↻
          </button>
        )}
      </div>
      {expanded && <TrackControls mixer={mixer} track={track} />}
    </li>
  );
});
