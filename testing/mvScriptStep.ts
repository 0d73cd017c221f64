import type { JsonRecord } from '@/lib/values';
import { storedFullDraft, storedScript, storedSegment } from './mvRecords';
import { PROJECTS, setUpMvWorkspace, storedProject } from './mvWorkspace';

export const BRANCH = `${PROJECTS}/p/branches/b1`;
export const POINTS_REFUSAL = { detail: { code: 'MEMBERSHIP_POINTS_INSUFFICIENT' } };
export const IMAGE_URL = 'https://media.test/drawn.png';

export const storedScripts = (fields: JsonRecord = {}) =>
  [1, 2, 3].map((number) =>
    storedScript(`script_${number}`, {
      protagonist_1_description: 'A singer',
      image_url: IMAGE_URL,
      ...fields,
    }),
  );

export const storedBeatPlan = (fields: JsonRecord = {}) => ({
  schema_version: 'beat-segment-v1',
  branch_id: 'b1',
  segments: [storedSegment('unit_01', 0, 8000), storedSegment('unit_02', 8000, 20_000)],
  ...fields,
});

export const storedBundle = (fields: JsonRecord = {}) => ({
  music_reference_plan: storedFullDraft().musicReferencePlan,
  beat_segment_plan: storedBeatPlan({ status: 'confirmed' }),
  initial_beat_segment_plan: storedBeatPlan(),
  scene_plan: storedFullDraft().scenePlan,
  ...fields,
});

/** The fields of a completed first step, from which scripts can be generated. */
export function storedSongStep(): JsonRecord {
  const { song, musicMode, audioAnalysis, musicReferencePlan, mvTypeId, creativeBrief, aspectRatio } =
    storedFullDraft();
  return {
    ...{ song, musicMode, musicReferencePlan, mvTypeId, creativeBrief, aspectRatio },
    audioAnalysis: { ...(audioAnalysis as JsonRecord), duration_ms: 20_000 },
    aiCreateVisualStyle: true,
  };
}

/** Like `setUpMvWorkspace`. The returned function opens project "p" in its first branch; "q" is its twin. */
export function setUpScriptStep() {
  const visit = setUpMvWorkspace();
  return async (draft: JsonRecord = {}, fields: JsonRecord = {}) => {
    const stored = (id: string) =>
      storedProject(
        id,
        { ...storedSongStep(), generatedScripts: storedScripts(), selectedScript: 'script_1', ...draft },
        {
          current_step: 2,
          active_branch_id: 'b1',
          branches: storedScripts().map((script, index) => ({ id: `b${index + 1}`, script_id: script.id })),
          ...fields,
        },
      );
    const page = await visit(stored('p'), stored('q'));
    for (const id of ['p', 'q'])
      page.server.answer(`POST ${PROJECTS}/${id}/branches/b1/production/ensure`, storedBundle());
    // A generation that was started before a reload continues.
    page.server.hold('POST /api/mv-video/scripts/generate');
    await page.open('p');
    return page;
  };
}
