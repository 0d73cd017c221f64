import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
import type { MvWorkflowDraft as Draft } from '@/services/mv/model/draft/workflowDraft';
import type { MvProject } from '@/services/mv/model/project/project';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import { cellsOfDraft, type DraftCells, pick } from './draftCells';
import type { SavedWork, WorkspaceState as State } from './state';

/*
 * The base is what the page and the server last agreed on (see `base` in the page's state). Compared with it, both copies
 * tell what their device has changed since.
 */

/** What `joinWork` joins, or asks about. */
const EDITS = ['musicMode', 'song', 'songLyrics', 'beatSegmentPlan', 'versionDrafts'] as const;

/** What devices may change in turn without a question: only a common base tells which of them did it last. */
const CHOICES = [
  'analysis',
  'scriptImageModel',
  'characterImages',
  'characterImageModel',
  'sceneImageModel',
  'storyboardImageModel',
  'clipSettings',
  'selectedVersionIds',
] as const;

export const baseIn = (project: MvProject): Partial<DraftCells> =>
  pick(cellsOfDraft(resolveProjectWorkflowDraft(project)), [...EDITS, ...CHOICES]);

/** New shots are selected as they arrive with a record, so that one is the base of the selection. */
export const currentBase = ({ base, project }: State): Partial<DraftCells> => ({
  ...base,
  ...(project && pick(resolveProjectWorkflowDraft(project), ['selectedStoryboards'])),
});

/**
 * The cells before this page has changed them. Where the base is silent, that is the known record; also for the edits,
 * which have been joined with that.
 */
export const cellsBefore = (known: DraftCells, base: Partial<DraftCells>): DraftCells => ({
  ...known,
  ...base,
  ...pick(known, EDITS),
});

/** Whether another device has changed nothing in the record that the page doesn't show. */
export function showsChangesIn(state: State, project: MvProject): boolean {
  const stored = baseIn(project);
  return CHOICES.every((key) =>
    [state[key], state.base[key]].some((known) => reuseUnchanged(known, stored[key]) === known),
  );
}

/** Whether the device's copy has choices that the server's lacks. Leads also change as they are drawn. */
export function hasUnsentChoices({ draft, base }: SavedWork, server: Draft): boolean {
  if (!base) return false;
  const [own, stored] = [cellsOfDraft(draft), cellsOfDraft(server)];
  return CHOICES.some(
    (key) =>
      key !== 'characterImages' &&
      [base[key], stored[key]].every((known) => reuseUnchanged(known, own[key]) !== known),
  );
}
