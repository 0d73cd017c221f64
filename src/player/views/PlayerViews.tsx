import { useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { useNavigate } from 'react-router';
import { useArrivalFocus } from '@/lib/react/useArrivalFocus';
import { orderNormalized } from '@/services/music/tracks/queue';
import { useMusicPlayerControls } from '@/state/playerControls';
import { DEFAULT_PANEL_HEIGHT } from '../model/placement';
import { shownTrack } from '../model/shownTrack';
import type { Track } from '../model/track';
import { Bar } from './Bar/Bar';
import { useCollect } from './Controls/useCollect';
import { Dot } from './Dot/Dot';
import { FullScreen } from './FullScreen/FullScreen';
import { useFullScreen } from './FullScreen/useFullScreen';
import { useWorkIntro } from './FullScreen/useWorkIntro';
import { Panel, type PanelTab } from './Panel/Panel';
import { usePlacement } from './placement/usePlacement';
import { usePublishedRoom } from './usePublishedRoom';
import { useShownCover } from './useShownCover';
import { type PlayerView, PlayerViewContext } from './viewContext';
import './theme.css';

const VIEWS = { list: '.gmp-panel', bar: '.gmp-bar', dot: '.gmp-dot-hit' };

/** The pressed button disappears together with its view. */
const isFocusLost = () => !document.activeElement || document.activeElement.matches('body, .gmp-dot-hidden');

/**
 * Selects the view, and holds the state that outlives a change of view. It never reads the playback clock.
 */
export function PlayerViews({ isShown }: { isShown: boolean }) {
  const player = useMusicPlayerControls();
  const { viewMode, activeQueueId, viewQueueId, queueIndex } = player;
  const navigate = useNavigate();
  const placement = usePlacement();
  const panel = useRef<HTMLElement>(null);
  const [panelTab, setPanelTab] = useState<PanelTab>('list');
  const [panelHeight, setPanelHeight] = useState(DEFAULT_PANEL_HEIGHT);
  const fullScreen = useFullScreen({
    isShown,
    panel,
    showPanel: () => placement.switchView('list'),
    onLyricsRequest: () => setPanelTab('lyrics'),
  });

  const queues = useMemo(() => orderNormalized(player.queues), [player.queues]);
  const findQueue = (queueId: string | null) => queues.find(({ id }) => id === queueId);
  const viewedQueue = findQueue(viewQueueId) ?? findQueue(activeQueueId) ?? queues[0]!;
  const track = shownTrack(player.track, findQueue(activeQueueId)?.tracks[queueIndex]);
  const cover = useShownCover(track);
  const collect = useCollect(track);
  const [commented, setCommented] = useState<Track | null>(null);
  const intro = useWorkIntro(track, commented);

  usePublishedRoom(isShown && viewMode !== 'dot' && !placement.givesWay, placement);

  // The full screen is a dialog, which takes the focus itself.
  const focused = fullScreen.isOpen ? null : VIEWS[placement.givesWay ? 'dot' : viewMode];
  useArrivalFocus(focused, () => (focused && isFocusLost() ? document.querySelector(focused) : null));

  if (!isShown) return null;

  const view: PlayerView = {
    track,
    cover,
    collect,
    queues,
    viewedQueue,
    placement,
    leaveFor(path) {
      placement.switchView('dot');
      void navigate(path);
    },
  };

  // Rendered in the body: a sheet makes the app's root inert, and the player stays usable above sheets.
  return createPortal(
    <PlayerViewContext value={view}>
      <Dot />
      {viewMode === 'list' && !fullScreen.isOpen && !placement.givesWay && (
        <Panel
          ref={panel}
          tab={panelTab}
          height={panelHeight}
          onTab={setPanelTab}
          onResize={setPanelHeight}
          onEnterFullscreen={fullScreen.enterFullscreen}
        />
      )}
      {fullScreen.isOpen && <FullScreen state={fullScreen} intro={intro} onCommenting={setCommented} />}
      {viewMode === 'bar' && !placement.givesWay && <Bar />}
      {intro.conflictQuestion}
    </PlayerViewContext>,
    document.body,
  );
}
