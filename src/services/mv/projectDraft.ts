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
import { readCachedWorkflowDraft } from './projectCache';

/** A full draft has thousands of records, so each version of the metadata is read only once. */
export const draftOfMetadata = cachedByIdentity((metadata: object) => normalizeWorkflowDraft(metadata));

/**
 * The draft that a project opens with. The device's copy stands in only when the project has no metadata at all:
 * where the server merely holds no draft, an old copy would bring back work that was reset elsewhere.
 */
export function resolveProjectWorkflowDraft(project: MvProject | null): MvWorkflowDraft | null {
  if (!project) return null;
  const draft =
    draftOfMetadata(project.metadata) ?? readCachedWorkflowDraft(project.id, project.activeBranchId);
  return draft && withBranchScripts(draft, project, MUSIC_CDN_HOST);
}

/** The step to show when the project is opened. */
export const deriveProjectStep = (project: MvProject): MvStep =>
  stepForDraft(project, resolveProjectWorkflowDraft(project) ?? emptyWorkflowDraft());
