import type { JsonRecord } from '@/lib/values';
import { VIDEO_MODELS } from '../cloud/records/mv/videoModels';
import { storedCharacter, storedFullDraft, storedShot } from './mvRecords';
import { IMAGE_URL, storedBeatPlan, storedScripts, storedSongStep } from './mvScriptStep';
import { setUpMvWorkspace, storedProject } from './mvWorkspace';

export const CLIPS = '/api/mv-video-generation/mv';

export const readyShot = (id: string, fields: JsonRecord = {}) =>
  storedShot(id, { image_url: IMAGE_URL, end_ms: 5000, ...fields });

/** A finished first version, which `fields` can change. */
export const clipTask = (storyboard_id: string, fields: JsonRecord = {}) => ({
  id: `task-${storyboard_id}`,
  kind: 'clip',
  storyboard_id,
  status: 'succeeded',
  output_url: 'https://media.test/clip.webm',
  ...fields,
});

/** Like `setUpMvWorkspace`. The returned function opens project "p" at its third step; "q" is its twin. */
export function setUpClipSteps() {
  const visit = setUpMvWorkspace();
  return async (draft: JsonRecord = {}, tasks: JsonRecord[] = []) => {
    const workflowDraft = () => ({
      ...storedSongStep(),
      generatedScripts: storedScripts(),
      selectedScript: 'script_1',
      characterImages: [storedCharacter('lead', 1, { image_url: IMAGE_URL })],
      selectedCharacters: ['lead'],
      beatSegmentPlan: storedBeatPlan({ status: 'confirmed' }),
      scenePlan: { ...(storedFullDraft().scenePlan as JsonRecord), status: 'confirmed' },
      storyboards: [readyShot('a'), readyShot('b')],
      ...draft,
    });
    const fields = {
      current_step: 3,
      active_branch_id: 'b1',
      branches: [{ id: 'b1', script_id: 'script_1' }],
    };
    const page = await visit(...['p', 'q'].map((id) => storedProject(id, workflowDraft(), fields)));
    page.server.answer('GET /api/mv-video-generation/models', { models: VIDEO_MODELS, configured: true });
    page.server.answer(`GET ${CLIPS}/tasks`, { tasks });
    await page.open('p');
    return page;
  };
}
