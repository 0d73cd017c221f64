import { type RefObject, useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { keepTabInside } from '@/lib/dom/keepTabInside';
import { useHeightDrag } from '@/lib/gestures/useHeightDrag';
import { useLayer } from '@/lib/react/useLayer';
import { panelHeightRange } from '../../model/placement';
import { IconButton } from '../Controls/IconButton';
import { PanelLyrics } from '../Lyrics/PanelLyrics';
import { useLiftDrag } from '../placement/useLiftDrag';
import { QueueList } from '../Queue/QueueList';
import { usePlayerView } from '../viewContext';
import { PanelControls } from './PanelControls';
import './Panel.css';

const TABS = ['list', 'lyrics'] as const;

export type PanelTab = (typeof TABS)[number];

interface PanelProps {
  ref: RefObject<HTMLElement | null>;
  tab: PanelTab;
  height: number;
  onTab(tab: PanelTab): void;
  onResize(heightPx: number): void;
  onEnterFullscreen(): void;
}

export function Panel({ ref, tab, height, onTab, onResize, onEnterFullscreen }: PanelProps) {
  const { t } = useTranslation('common');
  const { screen, lift, setLift, switchView } = usePlayerView().placement;
  useLayer(true, () => switchView('bar'));
  useEffect(() => keepTabInside(ref.current!), [ref]);
  const range = panelHeightRange(lift, height, screen);
  // After a rotation there may be less room than the height that the user chose.
  const shownHeight = Math.min(height, range.max);
  const drag = useLiftDrag({ view: 'panel', element: ref, height: shownHeight });
  const resize = useHeightDrag({
    measure() {
      // Stores the lift that is shown: at another height the stored one might fit, and the
      // bottom edge would move.
      setLift(drag.liftToKeep);
      return { height: shownHeight, ...range };
    },
    onResize,
  });

  return (
    <section
      ref={ref}
      className="gmp-panel"
      role="dialog"
      aria-modal="true"
      aria-label={t('player.brand')}
      style={drag.style}
    >
      <div className="gmp-list-resize" title={t('player.resize_height')} onPointerDown={resize.onPointerDown}>
        <span className="gmp-list-resize-bar" />
      </div>
      <div className="gmp-panel-top">
        <div className="gmp-list-modetabs">
          {TABS.map((page) => (
            <button
              key={page}
              type="button"
              className={classNames('gmp-modetab', page === tab && 'active')}
              aria-pressed={page === tab}
              data-assembly={`tab-${page}`}
              onClick={() => onTab(page)}
            >
              {t(`player.${page}`)}
            </button>
          ))}
        </div>
        <div className="gmp-panel-top-actions">
          <IconButton
            className="gmp-icon-btn"
            icon="fullscreen"
            size={16}
            label={t('player.enter_fullscreen')}
            assemblyKey="dismiss"
            onClick={onEnterFullscreen}
          />
        </div>
      </div>
      {tab === 'list' ? <QueueList surface="panel" height={shownHeight} /> : <PanelLyrics />}
      <PanelControls onGripPress={drag.onPointerDown} onEnterFullscreen={onEnterFullscreen} />
    </section>
  );
}
