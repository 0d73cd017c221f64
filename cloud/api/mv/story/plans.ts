import type { MvWorkflowDraft } from '../../../../src/services/mv/model/draft/workflowDraft';
import type { MvScript } from '../../../../src/services/mv/model/generation/script';
import {
  type BeatSegmentPlan,
  normalizeBeatSegmentPlan,
} from '../../../../src/services/mv/model/plans/beatSegmentPlan';
import { normalizeBranchProductionPlan } from '../../../../src/services/mv/model/plans/branchProductionPlan';
import { normalizeScenePlan, type ScenePlan } from '../../../../src/services/mv/model/plans/scenePlan';
import { HttpError } from '../../../contract';

/**
 * Fits the script's segments to the song's units. Returns the draft fields of a branch whose planning starts
 * over.
 */
export function firstCut(branchId: string, script: MvScript, draft: MvWorkflowDraft) {
  const revision = (draft.beatSegmentPlan?.revision ?? 0) + 1;
  const plan = normalizeBeatSegmentPlan({
    schema_version: 'beat-segment-v1',
    branch_id: branchId,
    revision,
    segments: draft.musicReferencePlan?.generation_units.map(({ id, start_ms, end_ms, audio_profile }) => ({
      visual_description: script.summary,
      ...script.segments.find((segment) => segment.segment_id === id),
      segment_id: id,
      start_ms,
      end_ms,
      audio_profile,
    })),
  });
  if (!plan) throw new HttpError(409, '音频结构计划尚未就绪');
  return { beatSegmentPlan: plan, initialBeatSegmentPlan: plan, branchProductionPlan: null };
}

/** One unit for each segment, with the segment's id. */
export const productionPlanOf = (plan: BeatSegmentPlan) =>
  normalizeBranchProductionPlan({
    ...plan,
    schema_version: 'branch-production-v2',
    production_plan_contract: 'split-v1',
    units: plan.segments.map((segment) => ({
      ...segment,
      unit_id: segment.segment_id,
      narrative_purpose: segment.narrative_goal,
      visual_event: segment.visual_description,
      scene_requirement: { location_hint: segment.scene_id },
      mode: {
        shot_structure: segment.shot_count_range.min > 1 ? 'multi_shot' : 'single_shot',
        frame_control: segment.generation_mode,
        subject_control: segment.generation_mode === 'reference_image' ? 'reference' : 'none',
      },
    })),
  });

/**
 * One location with one state for each scene of the script. `planId` keeps its states distinct from an
 * earlier plan's.
 */
export function planScenes(
  planId: string,
  script: MvScript,
  beats: BeatSegmentPlan,
  characterIds: string[],
): ScenePlan {
  const scenes =
    script.scenes.length > 0
      ? script.scenes
      : [{ scene_id: 'main', label: '', title: script.title, description: script.summary }];
  const sceneIdOf = (id: string) => (scenes.find((scene) => scene.scene_id === id) ?? scenes[0]!).scene_id;
  const stateIdOf = (sceneId: string) => `${sceneId}_${planId}`;
  const bindings = beats.segments.map(({ segment_id, scene_id }) => ({
    unit_id: segment_id,
    state_id: stateIdOf(sceneIdOf(scene_id)),
  }));
  return normalizeScenePlan({
    schema_version: 'scene-plan-v1',
    branch_id: beats.branch_id,
    status: 'draft',
    production_plan_revision: beats.revision,
    character_version_ids: characterIds,
    locations: scenes.map(({ scene_id, label, title, description }) => ({
      location_id: scene_id,
      location_fingerprint: scene_id,
      name: `${label} · ${title}`,
      visual_bible: { description },
      states: [
        {
          state_id: stateIdOf(scene_id),
          state_key: 'default',
          display_name: title,
          description,
          referenced_unit_ids: bindings
            .filter(({ state_id }) => state_id === stateIdOf(scene_id))
            .map(({ unit_id }) => unit_id),
        },
      ],
    })),
    unit_scene_bindings: bindings,
    default_state_by_location: Object.fromEntries(
      scenes.map(({ scene_id }) => [scene_id, stateIdOf(scene_id)]),
    ),
  })!;
}
