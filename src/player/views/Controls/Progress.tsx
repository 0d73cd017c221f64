import type { KeyboardEvent, MouseEvent } from 'react';
import { useTranslation } from 'react-i18next';
import { clockTime } from '@/lib/media/clockTime';
import { clamp } from '@/lib/numbers';
import { useMusicPlayer } from '@/state/playerControls';
import type { Surface } from '../viewContext';

const KEY_STEP_SECONDS: Record<string, number> = { ArrowLeft: -5, ArrowRight: 5 };

export function ProgressLine({ className, hasKnob = false }: { className: string; hasKnob?: boolean }) {
  const { t } = useTranslation('common');
  const { track, currentTime, duration, seek } = useMusicPlayer();
  const played = `${duration > 0 ? clamp(currentTime / duration, 0, 1) * 100 : 0}%`;

  function seekToPointer({ currentTarget, clientX }: MouseEvent): void {
    const { left, width } = currentTarget.getBoundingClientRect();
    if (track) seek((clientX - left) / width);
  }

  function seekByKey({ key }: KeyboardEvent): void {
    const step = KEY_STEP_SECONDS[key];
    if (step && duration > 0) seek((currentTime + step) / duration);
  }

  return (
    <div
      className={`gmp-progress ${className}`}
      role="slider"
      tabIndex={track ? 0 : -1}
      aria-hidden={!track}
      aria-label={t('player.progress')}
      aria-valuemin={0}
      aria-valuemax={Math.floor(duration)}
      aria-valuenow={Math.floor(currentTime)}
      aria-valuetext={clockTime(currentTime)}
      onClick={seekToPointer}
      onKeyDown={seekByKey}
    >
      <span className="gmp-progress-bg" />
      <span className="gmp-progress-fg" style={{ width: played }} />
      {hasKnob && <span className="gmp-progress-knob" style={{ left: played }} />}
    </div>
  );
}

const VARIANTS = {
  panel: {
    row: 'gmp-panel-progress-row',
    elapsed: 'gmp-panel-time-l',
    line: 'gmp-panel-progress',
    total: 'gmp-panel-time-r',
  },
  full: {
    row: 'gmp-full-progress-row',
    elapsed: 'gmp-full-time-l',
    line: 'gmp-full-progress',
    total: 'gmp-full-time-r',
  },
};

export function ProgressRow({ surface }: { surface: Surface }) {
  const { currentTime, duration } = useMusicPlayer();
  const variant = VARIANTS[surface];
  return (
    <div className={variant.row}>
      <span className={variant.elapsed}>{clockTime(currentTime)}</span>
      <ProgressLine className={variant.line} hasKnob />
      <span className={variant.total}>{clockTime(duration)}</span>
    </div>
  );
}
