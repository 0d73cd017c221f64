import { toText } from '@/services/mv/model/fields';
import {
  type SceneAssetCandidate,
  type SceneAssetCandidates,
  type ScenePlan,
  sceneStatesOf,
} from '@/services/mv/model/plans/scenePlan';
import { type MvImageItem, mvImageItemOf } from '@/services/mv/mvImageSources';

export const sceneImageId = (stateId: string): string => `scene:${stateId}`;

export const sceneCandidateImageId = (stateId: string, candidate: SceneAssetCandidate): string =>
  `scene-candidate:${stateId}:${candidate.id}:${candidate.current_version_id}`;

/** The images of all scene states, then those of their candidates. */
export const sceneImageItems = (plan: ScenePlan | null, candidates: SceneAssetCandidates): MvImageItem[] => [
  ...sceneStatesOf(plan).map((state) => mvImageItemOf(sceneImageId(state.state_id), state.media_url)),
  ...Object.entries(candidates).flatMap(([stateId, list]) =>
    list.map((candidate) =>
      mvImageItemOf(sceneCandidateImageId(stateId, candidate), toText(candidate.version.media_url)),
    ),
  ),
];
