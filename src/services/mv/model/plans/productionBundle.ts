/*
 * Assembles the production state of a branch by passing its stored plans to their own readers. The
 * music reference plan is read first and decides whether there is a bundle; the derived plans are
 * read after it and may be null one by one.
 */
import { asRecord } from '@/lib/values';
import { recordList } from '../fields';
import { each, recordOf } from '../schema';
import { normalizeBeatSegmentPlan } from './beatSegmentPlan';
import { normalizeBranchProductionPlan } from './branchProductionPlan';
import { normalizeModeProfile } from './modeProfile';
import { normalizeMusicDirectionPlan } from './musicDirectionPlan';
import { type MusicReferencePlan, normalizeMusicReferencePlan } from './musicReferencePlan';
import { normalizeSceneAssetCandidates, normalizeScenePlan } from './scenePlan';

/**
 * The initial beat plan goes through the same reader as the current one, so that their segments
 * can be compared by id.
 */
const readDerivedPlans = recordOf({
  music_direction_plan: normalizeMusicDirectionPlan,
  ...each(normalizeBeatSegmentPlan, ['beat_segment_plan', 'initial_beat_segment_plan']),
  mode_profile: normalizeModeProfile,
  branch_production_plan: normalizeBranchProductionPlan,
  scene_plan: normalizeScenePlan,
  scene_asset_candidates: normalizeSceneAssetCandidates,
  ...each(recordList, ['asset_bindings', 'material_manifests', 'model_matches']),
});

/** The production state of a branch as the server returns it. */
export interface MvProductionBundle extends ReturnType<typeof readDerivedPlans> {
  music_reference_plan: MusicReferencePlan;
}

export function normalizeProductionBundle(value: unknown): MvProductionBundle | null {
  const reference = normalizeMusicReferencePlan(asRecord(value).music_reference_plan);
  // A null reference ends the expression here, before the derived plans are read. That is why the
  // interface can declare music_reference_plan as not null.
  return reference && { music_reference_plan: reference, ...readDerivedPlans(value) };
}
