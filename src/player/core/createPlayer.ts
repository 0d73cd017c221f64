/*
 * Assembles a player from its session, queues, playback engine and commands. The modules share one
 * session, whose stores they read and write and whose end stops their listeners. Guests get
 * playback and commands, while loading, syncing and following the queues need an account. Closing
 * and disposing both go through `empty`, which stops the sound before it resets the stores.
 */
import { isNativeAndroid, isNativePlatform } from '@/platform/bridge';
import { onActiveChange } from '@/platform/plugins/appLifecycle';
import type { EngineFactory, PlaybackEngine } from '../engine/engine';
import { createNativeEngine } from '../engine/nativeEngine';
import { createWebEngine } from '../engine/webEngine';
import {
  INITIAL_CLOCK,
  INITIAL_PLAYER_STATE,
  type PlayerCommands,
  type PlayerViewMode,
} from '../model/playerState';
import { createCatalogs } from '../queues/catalogs';
import { clearPlayerState, clearQueuesCache, deleteMusicCacheDatabases } from '../queues/deviceStorage';
import { loadQueuesInStages } from '../queues/loadStages';
import { persistQueues } from '../queues/persistence';
import { queueCommands } from '../queues/queueCommands';
import { createQueueContents } from '../queues/queueContents';
import { createQueueList } from '../queues/queueList';
import { followPlaylistChanges, refreshOnReturn } from '../queues/realtime';
import { keepSelection } from '../queues/selection';
import { followSongChanges } from '../queues/songChanges';
import { createTrialQueue } from '../queues/trialQueue';
import { likeCommands } from './likes';
import { createPlayback } from './playback';
import { createSession, type PlayerSession, type SessionOptions } from './session';
import { transportCommands } from './transport';
import { viewCommands } from './viewCommands';

export interface Player {
  commands: PlayerCommands;
  setHeldBack(heldBack: boolean): void;
  /** Stops the music, empties the stores and ends every timer, listener and channel. */
  dispose(): void;
}

function followForeground(session: PlayerSession, engine: PlaybackEngine): void {
  const onChange = (isActive: boolean) => {
    const { playing, track } = session.state();
    // Returning to the foreground matters to the engine only if there is a song; an empty player
    // is left alone.
    if (isActive && (playing || track)) engine.onForeground();
  };
  document.addEventListener('visibilitychange', () => onChange(!document.hidden), { signal: session.signal });
  if (isNativePlatform()) session.onEnd(onActiveChange(onChange));
  // `isUnreachable` is set when a song waits for the network, so a song that plays from its buffer
  // isn't disturbed by the event.
  const onOnline = () => session.state().isUnreachable && engine.onForeground();
  window.addEventListener('online', onOnline, { signal: session.signal });
}

/**
 * The player of one account. It doesn't depend on any view: it writes to the stores and executes commands.
 */
export function createPlayer(
  options: SessionOptions,
  createEngine: EngineFactory = isNativeAndroid() ? createNativeEngine : createWebEngine,
): Player {
  const session = createSession(options);
  const list = createQueueList(session);
  const trial = createTrialQueue(session, list);
  const contents = createQueueContents(session, list);
  const playback = createPlayback(session, list, createEngine);

  followForeground(session, playback.engine);
  // Without an account none of these run, so the queues of a guest are neither loaded from the
  // library nor persisted here.
  if (session.userId) {
    void deleteMusicCacheDatabases(session.userId);
    keepSelection(session, list, playback.engine);
    const catalogs = createCatalogs(session, list, contents);
    void loadQueuesInStages({ session, list, trial, contents, catalogs });
    followPlaylistChanges(session, list, contents);
    refreshOnReturn(session, list, trial, catalogs);
    followSongChanges(session, list, trial, contents, playback);
    persistQueues(session, list);
  }

  // Resets the player but keeps the repeat mode and the lyrics request, which the initial state
  // would overwrite. `viewMode` is the face that the next start finds: `startTrack` turns 'dot'
  // into 'bar'.
  function empty(viewMode: PlayerViewMode): void {
    const { repeatMode, fullscreenLyricsRequest } = session.state();
    // Comes first so that playback is no longer wanted by the time the track disappears from the
    // state.
    playback.stop();
    session.setStatus({ closed: true, initialSelectionDone: false, hotPreselected: false });
    session.setState({ ...INITIAL_PLAYER_STATE, viewMode, repeatMode, fullscreenLyricsRequest });
    session.setClock(INITIAL_CLOCK);
  }

  return {
    commands: {
      ...transportCommands(session, list, trial, contents, playback),
      ...viewCommands(session, list, contents),
      ...likeCommands(session, list, contents),
      ...queueCommands(session, list, trial, contents),
      removeFromTrial: trial.remove,
      refreshPlaylistQueue: contents.refreshPlaylistQueue,
      // Goes further than `close`: it leaves the dot and also drops the cached queues, so the next
      // start can't show them from the device.
      closePlayer() {
        empty('dot');
        clearPlayerState();
        void clearQueuesCache();
      },
      close() {
        empty('bar');
        clearPlayerState();
      },
    },

    setHeldBack: (heldBack) => session.setStatus({ heldBack }),

    dispose() {
      // Has to precede `end`, after which the session ignores every write and the stores would
      // keep the old song.
      empty('bar');
      session.end();
    },
  };
}
