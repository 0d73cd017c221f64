import { cachedByIdentity } from '@/lib/state/cachedByIdentity';
import { MUSIC_CDN_HOST } from '@/platform/settings';
import {
  emptyWorkflowDraft,
  type MvWorkflowDraft,
  normalizeWorkflowDraft,
} from './model/draft/workflowDraft';
import { stepForDraft, withBranchScripts } from './model/project/progress';
import type { MvProject } from './model/project/project';
import type { MvStep } from './model/project/steps';

/** A full draft has thousands of records, so each version of the metadata is read only once. */
export const draftOfMetadata = cachedByIdentity((metadata: object) => normalizeWorkflowDraft(metadata));

/** The draft that a project opens with. */
export const resolveProjectWorkflowDraft = cachedByIdentity((project: MvProject): MvWorkflowDraft => {
  const draft = draftOfMetadata(project.metadata) ?? emptyWorkflowDraft();
  return withBranchScripts(draft, project, MUSIC_CDN_HOST);
});

/** @public The step that a project opens with, for callers that don't hold its draft. */
export const deriveProjectStep = (project: MvProject): MvStep =>
  stepForDraft(project, resolveProjectWorkflowDraft(project));
