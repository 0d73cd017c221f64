import type { MvClipTask } from '@/services/mv/model/clips/clipTask';
import type { SelectedVersionIds } from '@/services/mv/model/clips/versions';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import type { MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import type { MvTransition } from '@/services/mv/model/timeline/transitions';
import { clipAt, clipById } from './clips';
import { type Cut, cutBoundaries, keepMeetingTransitions } from './cuts';
import { lyricCuesOf, type MvEditorProject } from './editorProject';
import { placeNewClips, withoutReplacedShots, withSelectedVersions } from './placement';

export type EditorTool = 'edit' | 'transition' | 'subtitle';
type EditMode = 'split' | 'stretch';

/** What is saved. */
export interface Montage {
  clips: MvTimelineClip[];
  transitions: MvTransition[];
  /** Sorted by start. */
  cues: MvSubtitle[];
}

/** For undo and redo. */
export interface EditStep {
  before: Montage;
  after: Montage;
}

export interface EditorState extends Montage {
  project: MvEditorProject;

  /** Derived from the clips. */
  cuts: Cut[];
  undoStack: EditStep[];
  redoStack: EditStep[];

  tasks: MvClipTask[];
  selectedVersionIds: SelectedVersionIds;
  tasksLoading: boolean;
  exporting: boolean;
  /** Object URLs by preview key. Null if the device has no copy, and missing during the look-up. */
  previewCopies: Readonly<Record<string, string | null>>;

  selectedClipId: string;
  selectedCueId: string;
  selectedCutKey: string;
  tool: EditorTool | null;
  editMode: EditMode;
  nudgeStep: number;
  /** Pixels per second. */
  zoom: number;

  /** The time that is displayed. During playback it lags behind the precise playhead. */
  playhead: number;
  playing: boolean;
  buffering: boolean;
  scrubbing: boolean;
  /** The user is touching a subtitle on the stage. */
  cueHeld: boolean;
  error: string;
  /** An export that the user was waiting for has succeeded. */
  exported: boolean;
  /** Shown until a save succeeds. */
  saveError: string;
}

/** Where the user is in the editor. It stays when the cut is replaced by a newer one. */
export type EditorView = Pick<EditorState, (typeof VIEW_FIELDS)[number]>;

const VIEW_FIELDS = [
  'playhead',
  'zoom',
  'tool',
  'editMode',
  'nudgeStep',
  'selectedClipId',
  'selectedCueId',
  'selectedCutKey',
] as const;

export const viewOf = (state: EditorState): EditorView =>
  Object.fromEntries(VIEW_FIELDS.map((field) => [field, state[field]])) as EditorView;

/** The changes that an operation makes; empty if it isn't possible. */
export type Change = Partial<EditorState>;

export function initialEditorState(project: MvEditorProject): EditorState {
  const { timeline, subtitles } = project;
  // If a timeline was saved, an empty list means that the user has deleted all subtitles.
  const hasOwnCues = subtitles.length > 0 || timeline.length > 0;
  return withDefaultSelection({
    project,
    clips: timeline,
    transitions: project.transitions,
    cues: hasOwnCues ? subtitles : lyricCuesOf(project),
    cuts: cutBoundaries(timeline, project.storyboards),
    undoStack: [],
    redoStack: [],
    tasks: [],
    selectedVersionIds: project.selectedVersionIds,
    tasksLoading: true,
    exporting: false,
    previewCopies: {},
    selectedClipId: '',
    selectedCueId: '',
    selectedCutKey: '',
    tool: null,
    editMode: 'split',
    nudgeStep: 0.1,
    zoom: 20,
    playhead: 0,
    playing: false,
    buffering: false,
    scrubbing: false,
    cueHeld: false,
    error: '',
    exported: false,
    saveError: '',
  });
}

/** Replaces the cut by the stored one of another device. The steps that led to the old one can't be undone. */
export function newerCut(project: MvEditorProject): Change {
  const { clips, transitions, cues, undoStack, redoStack } = initialEditorState(project);
  return { project, clips, transitions, cues, undoStack, redoStack };
}

export const selectedClipOf = ({ clips, selectedClipId, playhead }: EditorState) =>
  clipById(clips, selectedClipId) ?? clipAt(clips, playhead);

export const selectedCutOf = ({ cuts, selectedCutKey }: EditorState) =>
  cuts.find(({ key }) => key === selectedCutKey) ?? cuts[0];

/** After a deletion, the next line from the playhead on, so that a second one doesn't hit a distant line. */
export const selectedCueOf = ({ cues, selectedCueId, playhead }: EditorState) =>
  cues.find(({ id }) => id === selectedCueId) ?? cues.find(({ end }) => end > playhead) ?? cues.at(-1);

const withDefaultSelection = (state: EditorState): EditorState => ({
  ...state,
  selectedClipId: state.selectedClipId || (selectedClipOf(state)?.clip_id ?? ''),
  selectedCutKey: state.selectedCutKey || (state.cuts[0]?.key ?? ''),
  selectedCueId: selectedCueOf(state)?.id ?? '',
});

/**
 * Applies a change and everything that follows from it in one step, so that no half-updated timeline is
 * saved.
 */
export function applyChange(state: EditorState, change: Change, newId: () => string): EditorState {
  const next = { ...state, ...change };
  if (change.clips || change.tasks || change.selectedVersionIds) {
    next.clips = withSelectedVersions(next);
    next.clips = placeNewClips(next, next.project.storyboards, newId);
    next.clips = withoutReplacedShots(next.clips, next.project.storyboards);
  }
  if (next.clips !== state.clips) {
    next.cuts = cutBoundaries(next.clips, next.project.storyboards);
    next.transitions = keepMeetingTransitions(next.transitions, next.clips);
  }
  return withDefaultSelection(next);
}
