/*
 * Watches the session for two things. When the player opens, it is made visible; while no queue is
 * active, a queue and position are selected once the hot queue has loaded, and failing that only
 * the viewed queue is chosen. The outcome is kept in `initialSelectionDone`, so an attempt that
 * found its queue missing runs again when the list changes.
 */
import { HOT_QUEUE_ID, TRIAL_QUEUE_ID } from '@/services/music/tracks/queue';
import type { PlayerSession } from '../core/session';
import type { PlaybackEngine } from '../engine/engine';
import { positionIn, startOfKind } from '../model/queueRules';
import { readPlayerState } from './deviceStorage';
import type { QueueList } from './queueList';

/** Shows the player after the sign-in, and preselects a queue until the user has played something. */
export function keepSelection(session: PlayerSession, list: QueueList, engine: PlaybackEngine): void {
  const isOpen = () => !session.status().heldBack && !session.status().closed;

  function reveal(): void {
    const { visible, viewMode, viewQueueId } = session.state();
    if (!list.find(TRIAL_QUEUE_ID)) list.replaceAll(list.all());
    session.setState({
      visible: true,
      viewMode: visible ? viewMode : 'dot',
      viewQueueId: viewQueueId ?? TRIAL_QUEUE_ID,
    });
  }

  /** Returns false until the queue of the last visit has loaded. */
  function makeInitialSelection(): boolean {
    // A first track in the hot queue wins over the stored position.
    const hot = positionIn(list.find(HOT_QUEUE_ID), 0);
    if (hot) {
      list.select(hot);
      session.setStatus({ hotPreselected: true });
      engine.stop();
      return true;
    }
    const stored = readPlayerState();
    const position = stored
      ? positionIn(list.find(stored.activeQueueId), stored.queueIndex)
      : startOfKind(list.all(), 'liked', 'trial');
    if (position) list.select(position);
    // False only if a state is stored but its queue gives no position yet. With nothing stored,
    // one attempt counts as done even if it found no track.
    return Boolean(position) || !stored;
  }

  function viewQueueWithTracks(): void {
    if (list.find(session.state().viewQueueId)?.tracks.length) return;
    // The list is ordered: the audition queue comes first, then the liked one.
    const queue = list.all().find(({ tracks }) => tracks.length > 0);
    if (queue) session.setState({ viewQueueId: queue.id, queueIndex: 0 });
  }

  session.watch(
    () => [isOpen()],
    () => isOpen() && reveal(),
  );

  session.watch(
    () => [isOpen(), list.all(), session.status().hotQueueLoaded],
    () => {
      const { hotQueueLoaded, initialSelectionDone } = session.status();
      // A function, because `makeInitialSelection` may select a queue between the two checks; a
      // value read once would be out of date at the second.
      const isUnselected = () => isOpen() && !session.state().activeQueueId;
      if (isUnselected() && hotQueueLoaded && !initialSelectionDone) {
        session.setStatus({ initialSelectionDone: makeInitialSelection() });
      }
      if (isUnselected()) viewQueueWithTracks();
    },
  );
}
