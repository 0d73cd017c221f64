/*
 * Holds the edits a user can make to the branch's beat plan: a segment's fields, a boundary, and
 * the return to the initial boundaries. All of them go through one function, so none can leave a
 * confirmed status or scenes behind that belong to the plan before the edit.
 */
import {
  type BeatSegment,
  type BeatSegmentPlan,
  beatSegmentBoundariesDiffer,
  restoreBeatSegmentBoundaries,
} from '@/services/mv/model/plans/beatSegmentPlan';
import { NO_SCENE_PLAN } from '../store/resets';
import type { Workspace } from '../store/workspace';

/** Every edit turns the plan back into a draft, and discards what was derived from it. */
function editBeatSegmentPlan(workspace: Workspace, edit: (plan: BeatSegmentPlan) => BeatSegmentPlan): void {
  // The status comes after the spread, so it wins over whatever the edit returns. A missing plan
  // stays null.
  workspace.set(({ beatSegmentPlan: plan }) => ({
    ...NO_SCENE_PLAN,
    beatSegmentPlan: plan && { ...edit(plan), status: 'draft' },
    branchProductionPlan: null,
    productionError: '',
  }));
}

/**
 * Untouched segments keep their identity, which lets the memoised rows skip rendering.
 */
const withChanges = (
  plan: BeatSegmentPlan,
  byIndex: Record<number, Partial<BeatSegment>>,
): BeatSegmentPlan => ({
  ...plan,
  segments: plan.segments.map((segment, index) =>
    byIndex[index] ? { ...segment, ...byIndex[index] } : segment,
  ),
});

export const changeBeatSegment = (workspace: Workspace, index: number, fields: Partial<BeatSegment>): void =>
  editBeatSegmentPlan(workspace, (plan) => withChanges(plan, { [index]: fields }));

/** Moves the boundary between a segment and the next one. */
export const changeBeatSegmentBoundary = (workspace: Workspace, index: number, ms: number): void =>
  editBeatSegmentPlan(workspace, (plan) =>
    plan.segments[index] && plan.segments[index + 1]
      ? withChanges(plan, { [index]: { end_ms: ms }, [index + 1]: { start_ms: ms } })
      : plan,
  );

export function restoreBeatSegmentPlan(workspace: Workspace): void {
  const { beatSegmentPlan, initialBeatSegmentPlan: initial } = workspace.get();
  // Without this check, restoring unchanged boundaries would still make a draft of a confirmed
  // plan and drop its scenes.
  if (initial && beatSegmentBoundariesDiffer(beatSegmentPlan, initial)) {
    editBeatSegmentPlan(workspace, (plan) => restoreBeatSegmentBoundaries(plan, initial));
  }
}
