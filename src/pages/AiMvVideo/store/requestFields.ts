import { randomUuid } from '@/lib/crypto/randomUuid';
import { failureOf } from '@/services/api/failures';
import {
  type MvGenerationInput,
  pendingGenerationInput,
} from '@/services/mv/model/generation/generationInput';
import { mvTypeForRequest } from '../song/localizedMvTypes';
import { songDurationMs } from './selectors';
import type { WorkspaceState } from './state';

const knownOf = (
  { discardedGenerations }: WorkspaceState,
  ...former: (MvGenerationInput | null)[]
): string[] => [...discardedGenerations, ...former.flatMap((input) => input?.clientRequestId ?? [])];

/** An order names the results that it replaces: if there are newer ones, the server refuses it. */
export const orderInPlaceOf = (
  state: WorkspaceState,
  ...former: (MvGenerationInput | null)[]
): MvGenerationInput => pendingGenerationInput(randomUuid(), knownOf(state, ...former));

/** For changes of what storyboards are made from, which are refused in the same way. */
export const knownStoryboards = (state: WorkspaceState): string[] =>
  knownOf(state, state.storyboardGenerationInput);

/** New scripts also replace the leads and storyboards that were made from the former ones. */
export function orderInPlaceOfScripts(state: WorkspaceState): MvGenerationInput {
  const { project, scriptGenerationInput, characterGenerationInput, storyboardGenerationInput } = state;
  const input = orderInPlaceOf(
    state,
    scriptGenerationInput,
    characterGenerationInput,
    storyboardGenerationInput,
  );
  // The open branch's record may be newer than what the page shows of it.
  const others = project?.branches.filter(({ id }) => id !== project.activeBranchId) ?? [];
  const ofOthers = others.flatMap(({ generationIds }) => generationIds);
  return { ...input, knownGenerations: [...(input.knownGenerations ?? []), ...ofOthers] };
}

export const hasNewerResults = (error: unknown): boolean => failureOf(error).code === 'RESULTS_CHANGED';

/**
 * What an edit changes of the page's copy or of the server's last record. A save names these fields, so that
 * the others keep newer texts of another device.
 */
export const changedFields = <Texts extends object>(
  edited: Texts,
  ...known: (Partial<Texts> | null | undefined)[]
) =>
  (Object.keys(edited) as (keyof Texts & string)[]).filter((key) =>
    known.some((copy) => JSON.stringify(copy?.[key]) !== JSON.stringify(edited[key])),
  );

/** Whether a text was typed over one that another device has replaced meanwhile. */
export const hasNewerTexts = (error: unknown): boolean => failureOf(error).code === 'TEXTS_CHANGED';

/** The project's fields that the requests for scripts, characters and storyboards have in common. */
export const projectFields = (state: WorkspaceState) => ({
  project_id: state.project?.id ?? '',
  branch_id: state.project?.activeBranchId ?? null,
  mv_type: mvTypeForRequest(state.mvTypeId),
  creative_brief: state.creativeBrief.trim(),
  song_title: state.song?.title ?? '',
  song_duration_ms: songDurationMs(state),
  language: state.language,
});
