import type { MvWorkflowDraft } from '../../../src/services/mv/model/draft/workflowDraft';
import { type MvStoryboard, normalizeStoryboard } from '../../../src/services/mv/model/generation/storyboard';
import { HttpError, type Queries } from '../../contract';
import { type DraftRef, readDraft, updateDraft } from './drafts';

export function storyboardOf(draft: MvWorkflowDraft, id: string): MvStoryboard {
  const storyboard = draft.storyboards.find((shot) => shot.id === id);
  if (!storyboard) throw new HttpError(404, '分镜不存在');
  return storyboard;
}

/** Changes one storyboard of a branch and returns it. Run it in a transaction. */
export async function updateStoryboard(
  rows: Queries,
  ref: DraftRef,
  id: string,
  changesOf: (stored: MvStoryboard) => object,
): Promise<MvStoryboard> {
  const draft = await readDraft(rows, ref);
  const stored = storyboardOf(draft, id);
  const changed = normalizeStoryboard({ ...stored, ...changesOf(stored) });
  await updateDraft(rows, ref, {
    storyboards: draft.storyboards.map((shot) => (shot.id === id ? changed : shot)),
  });
  return changed;
}

/** Changes that empty the storyboards for good, even if a page that still shows them saves later. */
export const withoutStoryboards = ({ discardedGenerations, storyboardGenerationInput }: MvWorkflowDraft) => ({
  storyboards: [],
  storyboardGenerationInput: null,
  discardedGenerations: [...discardedGenerations, storyboardGenerationInput?.clientRequestId ?? ''].filter(
    Boolean,
  ),
});
