import { wait } from '@/lib/async/timeLimit';
import { asRecord } from '@/lib/values';
import {
  entriesOf,
  oneOf,
  optionalTrimmedText,
  roundedNumber,
  toTrimmedString,
  trimmedTextList,
  trimmedTextMap,
} from '../fields';
import { aliased, documentOf, each, listOf, recordOf } from '../schema';
import type { BeatSegmentPlan } from './beatSegmentPlan';

/** How long a project is polled while only scenes are pending. */
export const SCENE_POLL_WINDOW_MS = 15 * 60_000;
const SCENE_ASSET_STAGGER_MS = 3000;

const readState = recordOf({
  ...each(toTrimmedString, ['state_id', 'state_key']),
  display_name: aliased('name', aliased('label', optionalTrimmedText)),
  description: aliased('visual_description', optionalTrimmedText),
  referenced_unit_ids: trimmedTextList,
  confirmation_status: oneOf(['confirmed', 'matched'], 'unmatched'),
  ...each(optionalTrimmedText, ['asset_version_id', 'media_url', 'image_prompt']),
  /** The former text, which the image shows, if the script has changed since. */
  image_subject: optionalTrimmedText,
});

const readLocation = recordOf({
  ...each(toTrimmedString, ['location_id', 'location_fingerprint', 'name']),
  visual_bible: asRecord,
  states: listOf(readState),
});

export const normalizeScenePlan = documentOf(
  'scene-plan-v1',
  recordOf({
    ...each(toTrimmedString, ['branch_id', 'status']),
    production_plan_revision: roundedNumber,
    character_version_ids: trimmedTextList,
    locations: listOf(readLocation),
    unit_scene_bindings: listOf(recordOf(each(toTrimmedString, ['unit_id', 'state_id']))),
    default_state_by_location: trimmedTextMap,
  }),
);

/** One look of a location. Its `media_url` is a web URL or a vault reference. */
export type SceneState = ReturnType<typeof readState>;
export type SceneLocation = ReturnType<typeof readLocation>;
export type ScenePlan = NonNullable<ReturnType<typeof normalizeScenePlan>>;

export const sceneStatesOf = (plan: ScenePlan | null | undefined): SceneState[] =>
  plan?.locations.flatMap((location) => location.states) ?? [];

/** What scenes are planned from, so that two drafts can be compared. */
export const sceneBasisOf = (plan: BeatSegmentPlan | null, leadIds: readonly string[]): string =>
  JSON.stringify([
    plan?.status,
    plan?.segments.map((segment) => [segment.start_ms, segment.end_ms, segment.visual_description]),
    [...leadIds].sort(),
  ]);

const stateIdsOf = (plan: ScenePlan | null): string =>
  sceneStatesOf(plan)
    .map(({ state_id }) => state_id)
    .join();

/** Whether both are copies of the same plan, regardless of the confirmed scenes. */
export const isSameScenePlan = (one: ScenePlan | null, other: ScenePlan | null): boolean =>
  one !== null && other !== null && stateIdsOf(one) === stateIdsOf(other);

const readCandidate = recordOf({
  ...each(toTrimmedString, ['id', 'title', 'current_version_id']),
  ...each(asRecord, ['metadata', 'version']),
});
const readCandidates = listOf(readCandidate, (candidate) => candidate.id && candidate.current_version_id);

/** An earlier scene image offered for reuse; the image is the `media_url` of its `version`. */
export type SceneAssetCandidate = ReturnType<typeof readCandidate>;
/** By scene state id. */
export type SceneAssetCandidates = Record<string, SceneAssetCandidate[]>;

export const normalizeSceneAssetCandidates = (value: unknown): SceneAssetCandidates =>
  Object.fromEntries(entriesOf(value).map(([stateId, list]) => [stateId, readCandidates(list)]));

/** Spaces out the scene image requests of one batch. */
export async function staggerDelay(index: number): Promise<void> {
  if (index >= 1) await wait(Math.floor(index) * SCENE_ASSET_STAGGER_MS);
}

const isConfirmed = (state: SceneState): boolean => state.confirmation_status === 'confirmed';

/**
 * Scenes are generated in parallel, so an arriving plan may lack a confirmation that `held` already contains.
 */
export function mergeConfirmedSceneStates(held: ScenePlan | null, incoming: ScenePlan): ScenePlan {
  if (!held) return incoming;
  const confirmed = new Map(
    sceneStatesOf(held)
      .filter(isConfirmed)
      .map((state) => [state.state_id, state]),
  );
  const mergeState = (state: SceneState): SceneState => {
    const known = confirmed.get(state.state_id);
    if (!known || isConfirmed(state)) return state;
    const { asset_version_id, media_url, image_prompt } = known;
    return { ...state, confirmation_status: 'confirmed', asset_version_id, media_url, image_prompt };
  };
  const locations = incoming.locations.map((location) => ({
    ...location,
    states: location.states.map(mergeState),
  }));
  const isComplete = locations.length > 0 && locations.every(({ states }) => states.some(isConfirmed));
  return { ...incoming, locations, status: isComplete ? 'confirmed' : incoming.status };
}
