/** The operations on subtitle cues. Those that lose texts or looks can be undone. */
import { clamp } from '@/lib/numbers';
import {
  DEFAULT_SUBTITLE_APPEARANCE,
  type MvSubtitle,
  type MvSubtitleAppearance,
  SHORTEST_CUE_SECONDS,
} from '@/services/mv/model/timeline/subtitles';
import { lyricCuesOf } from './editorProject';
import { type Change, type EditorState, selectedCueOf } from './editorState';
import { commitEdit } from './history';

export type CuePatch = Partial<Omit<MvSubtitle, 'id'>>;

const NEW_CUE_SECONDS = 3;

export const FONT_SIZE_RANGE = { min: 1, max: 10 };
export const POSITION_X_RANGE = { min: 5, max: 95 };
export const POSITION_Y_RANGE = { min: 8, max: 92 };

const byStart = (cues: MvSubtitle[]): MvSubtitle[] => cues.sort((a, b) => a.start - b.start);

function withinSong(cue: MvSubtitle, songEnd: number): MvSubtitle {
  const start = clamp(cue.start || 0, 0, songEnd - SHORTEST_CUE_SECONDS);
  return { ...cue, start, end: clamp(cue.end || 0, start + SHORTEST_CUE_SECONDS, songEnd) };
}

export function updateCue({ cues, project }: EditorState, id: string, patch: CuePatch): Change {
  if (!cues.some((cue) => cue.id === id)) return {};
  const patched = cues.map((cue) =>
    cue.id === id ? withinSong({ ...cue, ...patch }, project.durationSeconds) : cue,
  );
  return { cues: byStart(patched) };
}

export const updateSelectedCue = (state: EditorState, patch: CuePatch): Change =>
  updateCue(state, selectedCueOf(state)?.id ?? '', patch);

/** Applies the appearance to all cues; texts and times stay. */
export const syncCueStyle = (state: EditorState, appearance: MvSubtitleAppearance): Change =>
  commitEdit(state, {
    cues: state.cues.map(({ id, start, end, text }) => ({ ...appearance, id, start, end, text })),
  });

/** A line without text is never saved. */
const removeEmptyCues = ({ cues }: EditorState) => ({ cues: cues.filter(({ text }) => text.trim()) });

export function addCue(state: EditorState, time: number, id: string, text: string): Change {
  const cue = { id, start: time, end: time + NEW_CUE_SECONDS, text, ...DEFAULT_SUBTITLE_APPEARANCE };
  const { cues } = removeEmptyCues(state);
  return { cues: byStart([...cues, withinSong(cue, state.project.durationSeconds)]), selectedCueId: id };
}

export function deleteSelectedCue(state: EditorState): Change {
  const selected = selectedCueOf(state);
  if (!selected) return {};
  return { ...commitEdit(state, { cues: state.cues.filter((cue) => cue !== selected) }), selectedCueId: '' };
}

/** For a line whose field was left empty. Undo brings it back with the given text. */
export const deleteEmptiedCue = (state: EditorState, formerText: string): Change =>
  deleteSelectedCue({ ...state, ...updateSelectedCue(state, { text: formerText }) });

export const restoreLyricSubtitles = (state: EditorState): Change => ({
  ...commitEdit(state, { cues: lyricCuesOf(state.project) }),
  selectedCueId: '',
});

/** If cues overlap, the edited one is shown, or else the one that began last. */
export function cueAt(cues: readonly MvSubtitle[], time: number, editedId = '') {
  const running = cues.filter(({ start, end }) => start <= time && time < end);
  return running.find(({ id }) => id === editedId) ?? running.at(-1);
}
