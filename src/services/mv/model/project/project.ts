import { randomUuid } from '@/lib/crypto/randomUuid';
import { clamp } from '@/lib/numbers';
import { asList, asRecord } from '@/lib/values';
import {
  oneOf,
  optionalText,
  toFiniteNumber,
  toNumber,
  toText,
  toTrimmedString,
  trimmedTextList,
} from '../fields';
import { MAX_SCRIPTS } from '../generation/script';
import { aliased, anyCase, anyCaseIfMissing, each, listOf, recordOf, textOr } from '../schema';
import { isMvStep, type MvStep } from './steps';

const newMvProjectId = (): string => randomUuid();

const readBranch = recordOf({
  id: toText,
  ...each(anyCase(toText), ['projectId', 'scriptId', 'updatedAt']),
  ordinal: (value) => clamp(toFiniteNumber(value), 1, MAX_SCRIPTS),
  /** A snapshot, to be read with `normalizeScript` where it is used. */
  script: aliased('script_snapshot', asRecord),
  currentStep: anyCaseIfMissing((value) => oneOf([3, 4], 2)(toNumber(value))),
  status: oneOf(['in_progress', 'completed', 'published', 'archived'], 'draft'),
  revision: (value) => Math.max(1, toFiniteNumber(value)),
  /** The requests for the leads and storyboards of its script. */
  generationIds: anyCase(trimmedTextList),
  ...each(
    anyCaseIfMissing((value) => Math.max(0, toFiniteNumber(value))),
    ['characterCount', 'storyboardCount', 'selectedStoryboardCount'],
  ),
});

const readProject = recordOf({
  id: textOr(newMvProjectId),
  ...each(toTrimmedString, ['name', 'description']),
  createdAt: anyCase(textOr(() => new Date().toISOString())),
  updatedAt: anyCase(toText),
  currentStep: anyCaseIfMissing((value): MvStep => (isMvStep(value) ? value : 1)),
  ...each(anyCaseIfMissing(optionalText), ['songTitle', 'mvTypeId', 'scriptId', 'activeBranchId']),
  ratio: optionalText,
  branches: listOf(readBranch, (branch) => branch.id && branch.scriptId),
  status: oneOf(['published'], 'draft'),
  /** Contains `workflowDraft` and the server's own keys, all of which are sent back with every save. */
  metadata: asRecord,
});

/** The server makes one branch for each generated script. */
export type MvProjectBranch = ReturnType<typeof readBranch>;
export type MvProject = ReturnType<typeof readProject>;

export function normalizeMvProject(value: unknown): MvProject | null {
  const project = readProject(value);
  if (!project.name) return null;
  const updatedAt = project.updatedAt || project.createdAt;
  const branches = project.branches.map((branch) => ({
    ...branch,
    projectId: branch.projectId || toText(asRecord(value).id),
    updatedAt: branch.updatedAt || updatedAt,
  }));
  return { ...project, updatedAt, branches };
}

export const normalizeMvProjects = (value: unknown): MvProject[] =>
  asList(value).flatMap((element) => normalizeMvProject(element) ?? []);
