import { type PointerEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { holdWithin } from '@/lib/gestures/dragIntent';
import { mouseScroll } from '@/lib/gestures/mouseScroll';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { useLatest } from '@/lib/react/useLatest';
import { useMusicPlayerControls } from '@/state/playerControls';
import type { PlayerQueue } from '../../model/track';
import { type Surface, usePlayerView } from '../viewContext';
import { RemoveQueueDialog } from './RemoveQueueDialog';

const LONG_PRESS = { longPressMs: 560, intent: holdWithin(8) };
const VIBRATION_MS = 18;

const isRemovable = ({ id, kind }: PlayerQueue, activeQueueId: string | null): boolean =>
  id !== activeQueueId && kind !== 'liked' && kind !== 'trial';

/** A tap shows a queue; a long press offers to remove it from the player. */
export function QueueTabs({ surface }: { surface: Surface }) {
  const { t } = useTranslation('common');
  const { activeQueueId, selectQueue } = useMusicPlayerControls();
  const { queues, viewedQueue } = usePlayerView();
  const [queueToRemove, setQueueToRemove] = useState<PlayerQueue | null>(null);
  const latestActiveId = useLatest(activeQueueId);
  const press = usePointerDrag();

  function awaitLongPress(event: PointerEvent, queue: PlayerQueue): void {
    if (!isRemovable(queue, activeQueueId)) return;
    press.begin(event, {
      ...LONG_PRESS,
      onStart() {
        if (!isRemovable(queue, latestActiveId.current)) return;
        navigator.vibrate?.(VIBRATION_MS);
        setQueueToRemove(queue);
      },
    });
  }

  return (
    <div {...mouseScroll} className={surface === 'full' ? 'gmp-full-list-tabs' : 'gmp-list-tabs'}>
      {queues.map((queue) => (
        <button
          key={queue.id}
          type="button"
          className={classNames('gmp-list-tab', queue === viewedQueue && 'active')}
          aria-pressed={queue === viewedQueue}
          title={isRemovable(queue, activeQueueId) ? t('player.long_press_remove') : undefined}
          onPointerDown={(event) => awaitLongPress(event, queue)}
          onContextMenu={(event) => event.preventDefault()}
          onClick={() => selectQueue(queue.id)}
        >
          {queue.name}
          {queue.id === activeQueueId && <span className="gmp-list-tab-dot" />}
        </button>
      ))}
      {queueToRemove && <RemoveQueueDialog queue={queueToRemove} onClose={() => setQueueToRemove(null)} />}
    </div>
  );
}
