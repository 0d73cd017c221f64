/*
 * Writes what the player shows into the session and leaves playback alone. Selecting a queue marks
 * the session as interacted, and setViewMode reads that mark: while it is set, opening the list
 * keeps the queue that is shown.
 */
import { HOT_QUEUE_ID } from '@/services/music/tracks/queue';
import type { PlayerCommands, PlayerViewMode } from '../model/playerState';
import type { QueueContents } from '../queues/queueContents';
import type { QueueList } from '../queues/queueList';
import type { PlayerSession } from './session';

const NEXT_VIEW_MODE: Record<PlayerViewMode, PlayerViewMode> = { bar: 'list', list: 'dot', dot: 'bar' };

/** The commands that only change what the player shows. */
export const viewCommands = (session: PlayerSession, list: QueueList, contents: QueueContents) =>
  ({
    selectQueue(viewQueueId) {
      session.setStatus({ interacted: true });
      // Must run before viewQueueId is overwritten, because only selecting the queue that is
      // already shown hydrates it here.
      if (viewQueueId === session.state().viewQueueId) void contents.hydrateQueue(viewQueueId);
      session.setState({ viewQueueId });
    },

    setViewMode(viewMode) {
      const suggestsHotQueue = viewMode === 'list' && !session.status().interacted;
      if (suggestsHotQueue && list.find(HOT_QUEUE_ID)?.tracks.length) {
        session.setState({ viewQueueId: HOT_QUEUE_ID });
      }
      session.setState({ viewMode });
    },

    cycleViewMode: () => session.setState({ viewMode: NEXT_VIEW_MODE[session.state().viewMode] }),
    minimize: () => session.setState({ viewMode: 'dot' }),
    setLiftOffset: (pixels) => session.setState({ liftOffset: Math.max(0, pixels) }),
    setLiftOffsetX: (pixels) => session.setState({ liftOffsetX: pixels }),
    // A counter instead of a flag, so that a second request, from 1 to 2, is a change too.
    requestFullscreenLyrics: () =>
      session.setState({ fullscreenLyricsRequest: session.state().fullscreenLyricsRequest + 1 }),
  }) satisfies Partial<PlayerCommands>;
