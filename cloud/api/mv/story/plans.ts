import type { MvWorkflowDraft } from '../../../../src/services/mv/model/draft/workflowDraft';
import type { MvScript, MvScriptScene } from '../../../../src/services/mv/model/generation/script';
import {
  type BeatSegmentPlan,
  normalizeBeatSegmentPlan,
} from '../../../../src/services/mv/model/plans/beatSegmentPlan';
import { normalizeBranchProductionPlan } from '../../../../src/services/mv/model/plans/branchProductionPlan';
import {
  normalizeScenePlan,
  type ScenePlan,
  type SceneState,
  sceneStatesOf,
} from '../../../../src/services/mv/model/plans/scenePlan';
import { HttpError } from '../../../contract';

export type SceneImage = Pick<SceneState, 'asset_version_id' | 'media_url' | 'image_prompt'>;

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

/** Where the story takes place; a script without scenes has one place. */
export const placesOf = ({ scenes, title, summary }: MvScript): MvScriptScene[] =>
  scenes.length > 0 ? scenes : [{ scene_id: 'main', label: '', title, description: summary }];

type SceneTexts = Omit<MvScriptScene, 'scene_id'>;
const locationTexts = ({ label, title, description }: SceneTexts) => ({
  name: `${label} · ${title}`,
  visual_bible: { description },
});
const stateTexts = ({ title, description }: SceneTexts) => ({ display_name: title, description });

/** What an image of the scene is drawn from. */
export const scenePrompt = ({ display_name, description }: SceneState): string =>
  [display_name, description].filter(Boolean).join('\n');

/** Describes the scenes as the changed script does. Their images stay, with the text that these show. */
export const renewScenes = (plan: ScenePlan, script: MvScript, planRevision: number): ScenePlan => ({
  ...plan,
  production_plan_revision: planRevision,
  locations: plan.locations.map((location) => {
    const scene = placesOf(script).find(({ scene_id }) => scene_id === location.location_id);
    if (!scene) return location;
    const states = location.states.map((state) => ({
      ...state,
      ...stateTexts(scene),
      image_subject: state.image_subject ?? scenePrompt(state),
    }));
    return { ...location, ...locationTexts(scene), states };
  }),
});

/** Confirms the scenes whose image in the former plan still shows what the new one says. */
export function keepImages(plan: ScenePlan, former: ScenePlan): void {
  for (const { location_id, states } of plan.locations) {
    const held = former.locations.find((location) => location.location_id === location_id)?.states ?? [];
    for (const state of states) {
      const same = held.find(
        (one) =>
          one.confirmation_status === 'confirmed' &&
          (one.image_subject ?? scenePrompt(one)) === scenePrompt(state),
      );
      if (same) confirmImage(plan, state, same);
    }
  }
}

/** Changes the state, and the plan's status when it was the last one. */
export function confirmImage(
  plan: ScenePlan,
  state: SceneState,
  { asset_version_id, media_url, image_prompt }: SceneImage,
): void {
  const image = { asset_version_id, media_url, image_prompt, image_subject: undefined };
  Object.assign(state, image, { confirmation_status: 'confirmed' });
  if (sceneStatesOf(plan).every(({ confirmation_status }) => confirmation_status === 'confirmed'))
    plan.status = 'confirmed';
}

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
  const scenes = placesOf(script);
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
    locations: scenes.map(({ scene_id, ...scene }) => ({
      location_id: scene_id,
      location_fingerprint: scene_id,
      ...locationTexts(scene),
      states: [
        {
          state_id: stateIdOf(scene_id),
          state_key: 'default',
          ...stateTexts(scene),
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
