import type { MvWorkflowDraft } from '../../../../src/services/mv/model/draft/workflowDraft';
import type { MvCharacterImage } from '../../../../src/services/mv/model/generation/characterImage';
import {
  type MvStoryboard,
  normalizeStoryboard,
} from '../../../../src/services/mv/model/generation/storyboard';
import { vaultReference } from '../../../../src/services/mv/model/generation/vaultReference';
import type { BranchProductionPlan } from '../../../../src/services/mv/model/plans/branchProductionPlan';
import { sceneStatesOf } from '../../../../src/services/mv/model/plans/scenePlan';
import { parseLrc } from '../../../records/lyricTiming';
import { LANGUAGES, type Language, resultsChanged } from '../../../records/mv/branchRequests';
import { inLanguage } from './material';
import { SHOT_TEXTS, shotStyleAt } from './shotMaterial';

const leadReference = (image: MvCharacterImage) => ({
  role: `protagonist_${image.character_index}`,
  url:
    image.source_type && image.source_image_id
      ? vaultReference(image.source_type, image.source_image_id)
      : image.image_url,
  description: image.title,
});

/** Divides the unit into equal parts, as few as its plan allows. */
function subshotSpans({ start_ms, end_ms, shot_count_range }: BranchProductionPlan['units'][number]) {
  const count = shot_count_range?.min ?? 1;
  const boundary = (index: number) => Math.round(start_ms + ((end_ms - start_ms) * index) / count);
  return Array.from({ length: count }, (_, index) => {
    const [start, end] = [boundary(index), boundary(index + 1)];
    return { start_ms: start, end_ms: end, duration_ms: end - start };
  });
}

const ENDED = /[。！？!?…；;.]["”’」』）)]*$/;

/**
 * One shot for each unit of the confirmed plan, with its scene and lyrics; its frames are drawn later.
 * `designId` keeps the ids distinct from an earlier design's, whose clips stay in the branch.
 */
export function designShots(
  designId: string,
  draft: MvWorkflowDraft,
  leads: MvCharacterImage[],
  language: Language,
): MvStoryboard[] {
  const { branchProductionPlan: plan, scenePlan } = draft;
  // The page checks this itself, so another device has changed them since.
  if (!plan || scenePlan?.status !== 'confirmed') throw resultsChanged();
  const say = inLanguage(language);
  const [stop, space] = language === 'en' ? ['.', ' '] : ['。', ''];
  const sentences = (...texts: (string | undefined)[]) =>
    texts.flatMap((text) => (text ? (ENDED.test(text) ? text : text + stop) : [])).join(space);
  const script = draft.generatedScripts.find(({ id }) => id === draft.selectedScript);
  // The prompt of a lead from the vault doesn't describe it.
  const describe = (lead: MvCharacterImage) =>
    (lead.source_image_id && script?.[`protagonist_${lead.character_index}_description`]) ||
    lead.prompt.split('\n')[0];
  const lyrics = draft.musicMode === 'vocal' ? parseLrc(draft.songLyrics, draft.songDurationMs) : [];
  const states = sceneStatesOf(scenePlan);

  return plan.units.map((unit, index) => {
    const { start_ms, end_ms } = unit;
    const style = shotStyleAt(index);
    const state = states.find((scene) => scene.referenced_unit_ids.includes(unit.unit_id)) ?? states[0]!;
    const line = lyrics.find(({ start }) => start >= start_ms && start < end_ms);
    const [camera, action, composition] = [say(style.camera), say(style.action), say(style.composition)];
    const opening = sentences(state.description, composition);
    const closing = sentences(action, say(style.expression));
    const references = [
      ...leads.map(leadReference),
      { role: 'scene', url: state.media_url, description: state.display_name },
    ];
    return normalizeStoryboard({
      id: `shot_${String(index + 1).padStart(2, '0')}_${designId}`,
      sequence: index + 1,
      title: `${state.display_name} · ${say(style.name)}`,
      start_ms,
      end_ms,
      scene: state.description,
      characters: leads.map(describe).join(' '),
      action,
      expression: say(style.expression),
      inner_activity: say(SHOT_TEXTS.inner),
      camera,
      composition,
      lighting_color: say(SHOT_TEXTS.lighting),
      audio_sync: line ? say(SHOT_TEXTS.onLyric) + line.text : say(SHOT_TEXTS.onBeat),
      transition: say(index === plan.units.length - 1 ? SHOT_TEXTS.ending : SHOT_TEXTS.transition),
      first_frame_description: opening,
      middle_shot_description: sentences(camera, action),
      last_frame_description: closing,
      final_text: sentences(unit.visual_event, action),
      tags: [say(style.name), state.display_name],
      subshots: subshotSpans(unit).map((span, offset) => {
        const cut = shotStyleAt(index + offset);
        const description = sentences(...[cut.camera, cut.action, cut.expression].map(say));
        return { ...span, focus: say(cut.name), description };
      }),
      generation_mode: unit.generation_mode,
      music_audio_input: unit.music_audio_input,
      production_mode: unit.mode,
      production_unit_id: unit.unit_id,
      scene_state_id: state.state_id,
      scene_image_url: state.media_url,
      reference_image_urls: references.map(({ url }) => url),
      reference_image_assets: references.map(({ url, description }) => ({ url, title: description })),
      image_generation_input: { prompt: opening, reference_images: references },
      last_frame_status: unit.generation_mode === 'first_last_frame' ? 'pending' : 'not_required',
    });
  });
}

/** Texts that say what a shot's frames show, besides the frames' own descriptions. */
const SHARED_TEXTS = [
  'scene',
  'characters',
  'action',
  'composition',
  'lighting_color',
  'final_text',
] as const;
type FrameText = (typeof SHARED_TEXTS)[number] | 'first_frame_description' | 'last_frame_description';

/** What the user has written about one of the frames: the texts that differ from the shot's design. */
export function editedTexts(
  shot: MvStoryboard,
  frame: 'first' | 'last',
  draft: MvWorkflowDraft,
  leads: MvCharacterImage[],
): Partial<Record<FrameText, string>> {
  if (draft.scenePlan?.status !== 'confirmed') return {};
  const designs = LANGUAGES.flatMap((language) =>
    designShots('', draft, leads, language).filter(
      ({ production_unit_id }) => production_unit_id === shot.production_unit_id,
    ),
  );
  if (designs.length === 0) return {};
  const wordsOf = (text: string) => text.replace(/[\s。.]/g, '');
  const isDesigned = (name: FrameText) =>
    designs.some((design) => wordsOf(design[name]) === wordsOf(shot[name]));
  const names: FrameText[] = [...SHARED_TEXTS, `${frame}_frame_description`];
  return Object.fromEntries(names.filter((name) => !isDesigned(name)).map((name) => [name, shot[name]]));
}
