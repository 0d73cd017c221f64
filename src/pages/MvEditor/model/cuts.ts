/*
 * Derives the cuts of a montage from its clips and matches transitions to them. A cut isn't
 * stored: it exists as long as `clipsMeet` holds for two clips, whereas a transition names its two
 * clips by id. After clips have changed, `keepMeetingTransitions` therefore drops the transitions
 * whose clips have gone or moved apart.
 */
import { twoDigits } from '@/lib/numbers';
import type { MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import { clipsMeet, type MvTransition } from '@/services/mv/model/timeline/transitions';
import { clipById, inTimelineOrder } from './clips';
import type { EditorStoryboard } from './editorProject';

/** A point at which one clip ends and another begins, on the same or another track. */
export interface Cut {
  key: string;
  label: string;
  from: MvTimelineClip;
  to: MvTimelineClip;
}

/**
 * Yields the number 0 for a clip whose storyboard isn't in the list.
 */
export const shotNumber = (storyboards: readonly EditorStoryboard[], clip: MvTimelineClip): string =>
  twoDigits(storyboards.find(({ id }) => id === clip.storyboard_id)?.sequence ?? 0);

export function cutBoundaries(
  clips: readonly MvTimelineClip[],
  storyboards: readonly EditorStoryboard[],
): Cut[] {
  const ordered = inTimelineOrder(clips);
  // Compares every clip with all others, not just with its successor, since the next clip in order
  // may lie on another track.
  return ordered.flatMap((from) =>
    ordered
      .filter((to) => to !== from && clipsMeet(from, to))
      .map((to) => ({
        key: `${from.clip_id}:${to.clip_id}`,
        label: `${shotNumber(storyboards, from)} → ${shotNumber(storyboards, to)}`,
        from,
        to,
      })),
  );
}

export const isAtCut = (transition: MvTransition, { from, to }: Cut): boolean =>
  transition.from_clip_id === from.clip_id && transition.to_clip_id === to.clip_id;

export const transitionAt = (transitions: readonly MvTransition[], cut: Cut | undefined) =>
  cut && transitions.find((transition) => isAtCut(transition, cut));

export const keepMeetingTransitions = (
  transitions: readonly MvTransition[],
  clips: readonly MvTimelineClip[],
) =>
  transitions.filter(({ from_clip_id, to_clip_id }) => {
    const [from, to] = [clipById(clips, from_clip_id), clipById(clips, to_clip_id)];
    return from && to && clipsMeet(from, to);
  });
