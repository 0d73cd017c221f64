/** Undo and redo. */
import { keepMeetingTransitions } from './cuts';
import type { Change, EditorState, EditStep, Montage } from './editorState';
import { withoutReplacedShots } from './placement';

const UNDO_STEPS = 20;

const montageOf = ({ clips, transitions, cues }: EditorState): Montage => ({ clips, transitions, cues });

/** Applies an edit as an undo step of its own, or as part of the last one: a drag is a single step. */
export function commitEdit(state: EditorState, edit: Partial<Montage>, isPartOfLast = false): Change {
  const after = { ...montageOf(state), ...edit };
  after.clips = withoutReplacedShots(after.clips, state.project.storyboards);
  after.transitions = keepMeetingTransitions(after.transitions, after.clips);
  const continued = isPartOfLast ? state.undoStack.at(-1) : undefined;
  const earlier = continued ? state.undoStack.slice(0, -1) : state.undoStack;
  const step = { before: continued?.before ?? montageOf(state), after };
  return { ...after, undoStack: [...earlier, step].slice(-UNDO_STEPS), redoStack: [] };
}

/** Reverts what the step did to the records. What has changed since, or isn't undoable, stays. */
function revertRecords<Item extends object>(
  current: readonly Item[],
  before: readonly Item[],
  after: readonly Item[],
  idOf: (item: Item) => string,
): Item[] {
  const byId = (items: readonly Item[]) => new Map(items.map((item) => [idOf(item), item]));
  const [present, earlier, later] = [byId(current), byId(before), byId(after)];
  const kept = current.flatMap((item) => {
    const [was, became] = [earlier.get(idOf(item)), later.get(idOf(item))];
    if (was === became) return item;
    if (!was) return [];
    const changed = Object.entries(was).filter(([key, value]) => became?.[key as keyof Item] !== value);
    return { ...item, ...Object.fromEntries(changed) };
  });
  const removed = before.filter((item) => !later.has(idOf(item)) && !present.has(idOf(item)));
  return [...kept, ...removed];
}

function revertStep(state: EditorState, { before, after }: EditStep): Montage {
  const idOf = ({ id }: { id: string }) => id;
  const clips = revertRecords(state.clips, before.clips, after.clips, ({ clip_id }) => clip_id);
  const transitions = revertRecords(state.transitions, before.transitions, after.transitions, idOf);
  const cues = revertRecords(state.cues, before.cues, after.cues, idOf);
  return {
    clips,
    transitions: keepMeetingTransitions(transitions, clips),
    cues: cues.sort((a, b) => a.start - b.start),
  };
}

/** Reverts the last step of one stack, and puts what that changed on the other. */
const moveStep =
  (from: 'undoStack' | 'redoStack', to: 'undoStack' | 'redoStack') =>
  (state: EditorState): Change => {
    const step = state[from].at(-1);
    if (!step) return {};
    const after = revertStep(state, step);
    return {
      ...after,
      [from]: state[from].slice(0, -1),
      [to]: [...state[to], { before: montageOf(state), after }],
    };
  };

export const undoTimeline = moveStep('undoStack', 'redoStack');
export const redoTimeline = moveStep('redoStack', 'undoStack');
