import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useOptimisticToggle } from '@/lib/react/useOptimisticToggle';
import {
  getWorkInteractionStatus,
  setWorkInteraction,
  type WorkInteraction,
} from '@/services/works/workInteractions';
import { useAuth } from '@/state/auth';
import type { Track } from '../../model/track';

export type Collect = ReturnType<typeof useCollect>;

function collectTarget(track: Track | null): WorkInteraction | null {
  const targetId = track?.libraryId || track?.profileWorkId;
  if (!targetId) return null;
  return {
    interactionType: 'collect',
    targetType: track.libraryId ? 'music_library' : 'profile_work',
    targetId,
  };
}

async function isCollected(target: WorkInteraction): Promise<boolean> {
  try {
    return (await getWorkInteractionStatus(target)).active;
  } catch (error) {
    console.warn('[GlobalMusicPlayer] collect status lookup failed:', error);
    return false;
  }
}

/** Whether the user has collected the track's work. Failures are only logged. */
export function useCollect(track: Track | null) {
  const { profile } = useAuth();
  const target = collectTarget(track);
  const scope = profile && target ? `${profile.id}:${target.targetType}:${target.targetId}` : null;
  const status = useLatestLoad(scope, () => isCollected(target!));
  const { active, isBusy, toggle } = useOptimisticToggle(
    { active: status.data ?? false, count: 0 },
    scope ?? '',
  );

  return {
    collected: active,
    canToggle: target !== null && !isBusy,
    toggleCollect(): void {
      if (!profile || !target) return;
      void toggle(
        (enabled) => setWorkInteraction({ ...target, enabled }),
        (error) => console.warn('[GlobalMusicPlayer] collect failed:', error),
      );
    },
  };
}
