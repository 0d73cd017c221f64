import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { useMusicPlayerControls } from '@/state/playerControls';
import { usePlayerView } from '../viewContext';
import { useDotGesture } from './useDotGesture';
import './Dot.css';

/** The minimised player. It stays mounted while hidden, so that its bars continue from where they paused. */
export function Dot() {
  const { t } = useTranslation('common');
  const { minimized } = useMusicPlayerControls();
  const { dot, givesWay, expandFromDot, areClicksBlocked } = usePlayerView().placement;
  const { isDragging, onPointerDown } = useDotGesture();

  return (
    <button
      type="button"
      className={classNames(
        'gmp-dot-hit',
        !minimized && !givesWay && 'gmp-dot-hidden',
        isDragging && 'is-dragging',
      )}
      style={{ left: dot.left, top: dot.top }}
      aria-label={t('player.expand_player')}
      onPointerDown={onPointerDown}
      onClick={() => areClicksBlocked() || expandFromDot()}
    >
      <span className="gmp-dot-visual">
        <span className="gmp-dot-eq">
          <span />
          <span />
          <span />
          <span />
          <span />
        </span>
      </span>
    </button>
  );
}
