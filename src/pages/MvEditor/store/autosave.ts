import { latestOnly } from '@/lib/async/latestOnly';
import { onWake, PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { ChangedElsewhereError, type RecordSaver, recordSaver, type Stored } from '@/lib/state/recordSaver';
import { asRecord } from '@/lib/values';
import { accountScopeId } from '@/platform/storedSession';
import { isRefusal } from '@/services/api/failures';
import { normalizeSubtitles } from '@/services/mv/model/timeline/subtitles';
import { type MvTimelineClip, normalizeClipTimeline } from '@/services/mv/model/timeline/timeline';
import { normalizeClipTransitions } from '@/services/mv/model/timeline/transitions';
import { isDraftOutdated, mvProjectRecord } from '@/services/mv/projectReads';
import { type EditorTextKey, failureMessage, readStoredProject, saveTimeline } from '../editorApi';
import type { MvEditorProject } from '../model/editorProject';
import { type EditorState, type Montage, newerCut } from '../model/editorState';
import { joinMontages, montageParts } from '../model/montageParts';
import type { EditorStore } from './editorStore';

const SAVE_DELAY_MS = 700;

const savedMontage = ({ timeline, transitions, subtitles }: MvEditorProject): Montage => ({
  clips: timeline,
  transitions,
  cues: subtitles,
});

const storedMontage = (project: MvEditorProject): Stored<Montage> => ({
  content: savedMontage(project),
  revision: project.draftUpdatedAt,
});

const withMontage = (project: MvEditorProject, { clips, transitions, cues }: Montage): MvEditorProject => ({
  ...project,
  timeline: clips,
  transitions,
  subtitles: cues,
});

/** Normalises a montage like a stored one, so that both can be compared. */
function normalizeMontage(json: unknown, { durationSeconds }: MvEditorProject): Montage {
  const stored = asRecord(json);
  const clips = normalizeClipTimeline(stored.clips);
  return {
    clips,
    transitions: normalizeClipTransitions(stored.transitions, clips),
    cues: normalizeSubtitles(stored.cues, durationSeconds),
  };
}

const montageSaver = (project: MvEditorProject): RecordSaver<Montage> =>
  recordSaver(`vesaro:mv-editor:unsent:${accountScopeId()}:${project.id}:${project.branchId}`, {
    delayMs: SAVE_DELAY_MS,
    record: mvProjectRecord(project.id),
    isFinal: isRefusal,
    editedPart: (montage) => montageParts(normalizeMontage(montage, project)),
    join: joinMontages,
    save: (montage, revision) => saveTimeline(project, montage, revision),
    isOutdated: isDraftOutdated,
    read: async () => storedMontage(await readStoredProject(project)),
    parse: (json) => normalizeMontage(json, project),
  });

export const saveMontageOf = (project: MvEditorProject): void =>
  montageSaver(project).schedule(() => savedMontage(project));

/** The project as this device left it. If its last save never arrived, it is repeated. */
export function resumeProject(stored: MvEditorProject): {
  project: MvEditorProject;
  /** Set if the user has to choose: the same part was edited elsewhere, too. */
  other?: MvEditorProject;
  /** When this device's copy was last edited, as ISO 8601. */
  editedAt?: string;
} {
  const unsent = montageSaver(stored).restore(storedMontage(stored));
  if (!unsent) return { project: stored };
  const project = withMontage(stored, unsent.content);
  if (unsent.changedElsewhere)
    return { project, other: withMontage(stored, unsent.other), editedAt: unsent.editedAt };
  saveMontageOf(project);
  return { project };
}

const PART_NAMES: EditorTextKey[] = ['editor_tool_edit', 'editor_tool_transition', 'editor_tool_subtitle'];

/** Names the parts of the cut that differ. */
export function differencesBetween(...projects: [MvEditorProject, MvEditorProject]): EditorTextKey[] {
  const [one, other] = projects.map((project) =>
    montageParts(savedMontage(project)).map((part) => JSON.stringify(part)),
  );
  return PART_NAMES.filter((_, index) => one![index] !== other![index]);
}

const montageOf = ({ clips, transitions, cues }: Montage): Montage => ({ clips, transitions, cues });

/** Whether only the cut is another one than in the open editor, which can take it in then. */
function isOnlyCutNew({ project, tasks }: EditorState, stored: MvEditorProject): boolean {
  const { draftUpdatedAt } = project;
  const withOldCut = { ...withMontage(stored, savedMontage(project)), draftUpdatedAt };
  const isLoaded = ({ task_id }: MvTimelineClip) => tasks.some(({ id }) => id === task_id);
  return JSON.stringify(withOldCut) === JSON.stringify(project) && stored.timeline.every(isLoaded);
}

/** Another editor takes the focus, and with it the next letters. So `open` waits until no text is being typed. */
function afterTyping(open: () => void): { request: () => void; end: () => void } {
  let isWaiting = false;
  const openUnlessTyping = (focused: EventTarget | null): void => {
    isWaiting = focused instanceof HTMLInputElement && focused.type !== 'range';
    if (!isWaiting) open();
  };
  const onFocusOut = ({ relatedTarget }: FocusEvent) => {
    // In a window that is left, the field stays the active element.
    if (isWaiting) openUnlessTyping(relatedTarget ?? document.activeElement);
  };
  document.addEventListener('focusout', onFocusOut);
  return {
    request: () => openUnlessTyping(document.activeElement),
    end: () => document.removeEventListener('focusout', onFocusOut),
  };
}

/**
 * When the user returns to the page, the editor takes in a newer cut of another device. Calls `listener` when that
 * isn't enough, or a save finds that the cut was changed elsewhere: then read the project again and call
 * `resumeProject`.
 */
export function watchChangesElsewhere(store: EditorStore, listener: () => void): () => void {
  const { project } = store.get();
  const saver = montageSaver(project);
  const reopening = afterTyping(listener);
  const stopWatchingSaves = saver.subscribe(() => {
    const { status, error } = saver.state();
    if (status === 'refused' && error instanceof ChangedElsewhereError) reopening.request();
  });
  const reads = latestOnly();
  const stopWatchingReturns = onWake(PAGE_RETURN, async () => {
    const isNewest = reads.begin();
    // What was sent when the page was hidden may only be answered now.
    await saver.flush();
    const revision = saver.revision();
    // The answer is outdated if the user's own edits were saved meanwhile.
    const isCurrent = () => isNewest() && saver.state().status === 'saved' && saver.revision() === revision;
    if (!isCurrent()) return;
    const stored = await readStoredProject(project).catch(() => null);
    if (!stored || !isCurrent()) return;
    saver.follow(storedMontage(stored), montageOf(store.get()));
    if (saver.revision() === stored.draftUpdatedAt) return;
    if (!isOnlyCutNew(store.get(), stored)) return reopening.request();
    saver.restore(storedMontage(stored));
    store.set(newerCut(stored));
  });
  return () => {
    reads.end();
    reopening.end();
    stopWatchingSaves();
    stopWatchingReturns();
  };
}

/**
 * Saves the montage, even unchanged: that finds a newer one of another device. Returns the revision of the saved
 * draft; throws if the save fails, with a `ChangedElsewhereError` if there is a newer one.
 */
export async function saveMontageNow(store: EditorStore): Promise<string | undefined> {
  const saver = montageSaver(store.get().project);
  saver.schedule(() => montageOf(store.get()));
  await saver.flush();
  const { error } = saver.state();
  if (error !== undefined) throw error;
  return saver.revision();
}

/** Returns a cleanup function, which also sends a save that is still waiting. */
export function startAutosave(store: EditorStore): () => void {
  const saver = montageSaver(store.get().project);
  const stopTelling = saver.subscribe(() => {
    const { error } = saver.state();
    const hasFailed = error !== undefined && !(error instanceof ChangedElsewhereError);
    store.set({ saveError: hasFailed ? failureMessage(error, 'timeline_save_failed') : '' });
  });
  const unsubscribe = store.api.subscribe(({ clips, transitions, cues, project }, before) => {
    const hasChanged = clips !== before.clips || transitions !== before.transitions || cues !== before.cues;
    // With another project, the editor has taken in what is stored.
    if (hasChanged && project === before.project) saver.schedule(() => montageOf(store.get()));
  });
  return () => {
    unsubscribe();
    stopTelling();
    saver.leave();
  };
}
