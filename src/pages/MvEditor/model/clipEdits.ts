/** The operations on clips and transitions. Each takes the state and returns the changes to it. */
import { clampRate, clipPlayedDuration, type MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import type { MvTransitionType } from '@/services/mv/model/timeline/transitions';
import {
  canSplitAt,
  clipAt,
  nudgedStart,
  replaceClip,
  roomForClip,
  sourceLength,
  splitClip,
  stretchClip,
} from './clips';
import { cueAt } from './cueEdits';
import { isAtCut, transitionAt } from './cuts';
import { type Change, type EditorState, type EditorTool, selectedClipOf, selectedCutOf } from './editorState';
import { commitEdit } from './history';

/**
 * Selects what is at `time` along with opening the tool, and keeps the former selection if nothing
 * is there. Passing null closes the tool and leaves the selections alone.
 */
export function openTool(state: EditorState, tool: EditorTool | null, time: number): Change {
  if (tool === 'subtitle') {
    // The selected cue takes precedence among overlapping ones only if the subtitle tool was
    // already open. On a fresh opening, the cue that began last wins.
    const editedId = state.tool === tool ? state.selectedCueId : '';
    return { tool, selectedCueId: cueAt(state.cues, time, editedId)?.id ?? state.selectedCueId };
  }
  if (tool !== 'edit') return { tool };
  return {
    tool,
    editMode: 'split',
    selectedClipId: clipAt(state.clips, time)?.clip_id ?? state.selectedClipId,
  };
}

/**
 * A clip that can't move yields an empty change, so no undo step is added for it.
 */
export function nudgeSelectedClip(state: EditorState, seconds: number): Change {
  const clip = selectedClipOf(state);
  if (!clip) return {};
  const start = nudgedStart(state.clips, clip, seconds, state.project.durationSeconds);
  return start === null
    ? {}
    : commitEdit(state, { clips: replaceClip(state.clips, clip.clip_id, { ...clip, start }) });
}

/**
 * The left piece keeps the clip's id and thus its incoming transition. The right piece gets
 * `rightId`, which no other clip may have, and becomes the selected clip. For example, a clip that
 * starts at 10 and plays seconds 0 to 12 of its video at rate 2, split at 13, is cut at 3 × 2 = 6:
 * the left piece plays 0 to 6, the right one 6 to 12.
 */
export function splitSelectedClip(state: EditorState, time: number, rightId: string): Change {
  const clip = selectedClipOf(state);
  if (!clip || !canSplitAt(clip, time)) return {};
  const { left, right } = splitClip(clip, time, rightId);
  // The outgoing transition has to follow the piece that now touches the next clip. Under the old
  // id it would point from the left piece, which no longer meets that clip.
  const transitions = state.transitions.map((transition) =>
    transition.from_clip_id === clip.clip_id ? { ...transition, from_clip_id: rightId } : transition,
  );
  const clips = replaceClip(state.clips, clip.clip_id, left, right);
  return { ...commitEdit(state, { clips, transitions }), selectedClipId: rightId };
}

/** `isDragged` is true during a drag of the slider: `beginStretch` has already added the undo step. */
export function setSelectedClipRate(state: EditorState, rate: number, isDragged = false): Change {
  const clip = selectedClipOf(state);
  if (!clip) return {};
  const room = roomForClip(state.clips, clip, state.project.durationSeconds);
  // The rate is turned into a length so that the room can limit it. With 5 seconds of video and 5
  // seconds of room, a rate of 0.5 asks for 10 seconds, gets 5 and ends up as rate 1.
  const stretched = stretchClip(clip, sourceLength(clip) / clampRate(rate), room);
  return commitEdit(state, { clips: replaceClip(state.clips, clip.clip_id, stretched) }, isDragged);
}

/** Adds the undo step for a whole drag. */
export const beginStretch = (state: EditorState, clip: MvTimelineClip): Change => ({
  ...commitEdit(state, {}),
  selectedClipId: clip.clip_id,
  tool: 'edit',
  editMode: 'stretch',
});

/** `clip` is the clip as it was when the drag began, and `seconds` is the distance since then. */
export function dragStretch(state: EditorState, clip: MvTimelineClip, seconds: number): Change {
  const room = roomForClip(state.clips, clip, state.project.durationSeconds);
  // Computed from the clip as it was at the start, because `seconds` is the whole distance.
  // Starting from the current clip would add up the distance with each movement.
  const clips = replaceClip(
    state.clips,
    clip.clip_id,
    stretchClip(clip, clipPlayedDuration(clip) + seconds, room),
  );
  return commitEdit(state, { clips }, true);
}

/**
 * Returns the transitions without `commitEdit`, so applying one adds no undo step. A transition
 * already at the cut is replaced but hands on its id, and the duration is capped at the played
 * length of the incoming clip.
 */
export function applyTransition(
  state: EditorState,
  type: MvTransitionType,
  seconds: number,
  newId: string,
): Change {
  const cut = selectedCutOf(state);
  if (!cut) return {};
  const transition = {
    id: transitionAt(state.transitions, cut)?.id ?? newId,
    from_clip_id: cut.from.clip_id,
    to_clip_id: cut.to.clip_id,
    type,
    duration: Math.min(seconds, clipPlayedDuration(cut.to)),
  };
  const others = state.transitions.filter((other) => other.id !== transition.id && !isAtCut(other, cut));
  return { transitions: [...others, transition] };
}

export function removeTransition(state: EditorState): Change {
  const transition = transitionAt(state.transitions, selectedCutOf(state));
  return transition ? { transitions: state.transitions.filter((other) => other !== transition) } : {};
}
