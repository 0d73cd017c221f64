import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { beyond } from '@/lib/gestures/dragIntent';
import { useMusicPlayerControls } from '@/state/playerControls';
import { BAR_HEIGHT } from '../../model/placement';
import { IconButton } from '../Controls/IconButton';
import { ProgressLine } from '../Controls/Progress';
import { RepeatButton } from '../Controls/RepeatButton';
import { TrackSubtitle } from '../Controls/TrackSubtitle';
import { useDragFeedback } from '../placement/useDragFeedback';
import { useLiftDrag } from '../placement/useLiftDrag';
import { usePlayerView } from '../viewContext';
import { CoverButton } from './CoverButton';
import './Bar.css';

const DRAG_GESTURE = { intent: beyond(6), longPressMs: 280 };
const ICON_PX = 17;

export function Bar() {
  const { t } = useTranslation('common');
  const { next } = useMusicPlayerControls();
  const { track, placement } = usePlayerView();
  const element = useRef<HTMLElement>(null);
  const { isDragging, callbacks } = useDragFeedback();
  const drag = useLiftDrag({ view: 'bar', element, height: BAR_HEIGHT, ...DRAG_GESTURE, ...callbacks });

  return (
    <section
      ref={element}
      className={classNames('gmp-bar', isDragging && 'is-dragging')}
      aria-label={t('player.brand')}
      style={drag.style}
    >
      <CoverButton onPointerDown={drag.onPointerDown} />
      <div className="gmp-body gmp-title">
        <span className="gmp-title-name">{track?.title || t('player.not_playing')}</span>
        <TrackSubtitle className="gmp-title-author">
          {track ? track.authorName || t('player.brand') : t('player.pick_song')}
        </TrackSubtitle>
      </div>
      <IconButton
        className="gmp-icon-btn gmp-bar-next-btn"
        icon="next"
        size={ICON_PX}
        label={t('player.next')}
        onClick={next}
      />
      <RepeatButton view="bar" />
      <IconButton
        className="gmp-icon-btn"
        icon="minimize"
        size={ICON_PX}
        label={t('player.minimize_to_dot')}
        onClick={() => placement.switchView('dot')}
      />
      <IconButton
        className="gmp-icon-btn"
        icon="list"
        size={ICON_PX}
        label={t('player.morph_to_list')}
        onClick={() => placement.switchView('list')}
      />
      <ProgressLine className="gmp-bar-progress" />
    </section>
  );
}
