import type { MvWorkflowDraft } from '../../../../src/services/mv/model/draft/workflowDraft';
import { formatMsClock } from '../../../../src/services/mv/model/formatters';
import {
  type MvScript,
  normalizeScript,
  SCRIPT_COUNT,
} from '../../../../src/services/mv/model/generation/script';
import { seededRandom } from '../../../media/random';
import type { Language } from '../../../records/mv/branchRequests';
import { tellStory } from '../../../words/stories';
import { describeLeads } from './leads';
import { FRAMINGS, inLanguage, type Localized, TREATMENTS } from './material';
import { shotStyleAt } from './shotMaterial';
import { visualStylePlanOf } from './visualStyles';

export interface ScriptBrief {
  language: Language;
  mv_type: { id: string; title: string };
  creative_brief: string;
  song_title: string;
  protagonist_count: number;
  user_selected_style_ids: string[];
  single_visual_style: boolean;
}

/** What a segment shows: where it is, how that is framed, and what happens. */
export const segmentText = (language: Language, place: string, framing: Localized, event: string): string => {
  const say = inLanguage(language);
  const setting = place + say(['，', '，', '. ']) + say(framing) + say(['。', '。', '. ']);
  return setting + event;
};

/** Mostly `first_frame`, but even a short song uses all three modes. */
const MODE_CYCLE = ['first_frame', 'first_frame', 'first_last_frame', 'reference_image'];

function writeScript(
  brief: ScriptBrief,
  draft: MvWorkflowDraft,
  index: number,
  storyIndex: number,
): MvScript {
  const say = inLanguage(brief.language);
  const sentences = (...texts: string[]) => texts.filter(Boolean).join(say(['', '', ' ']));
  const texts = [brief.creative_brief, brief.song_title, draft.songLyrics];
  const story = tellStory(texts, brief.language, storyIndex, index);
  const scenes = story.places.map(({ title, look }, position) => ({
    scene_id: `scene-${position + 1}`,
    label: `${say(['场景', '場景', 'Scene '])}${position + 1}`,
    title,
    description: look,
  }));
  const treatment = say(TREATMENTS[brief.mv_type.id] ?? TREATMENTS['narrative-story']!);
  const units = draft.musicDirectionPlan?.units ?? [];
  const isSung = brief.mv_type.id === 'performance-stage' && draft.musicMode === 'vocal';
  const [song, length, count] = [brief.song_title, formatMsClock(draft.songDurationMs), units.length];
  const [lead, secondLead = ''] = describeLeads(
    brief.creative_brief,
    brief.language,
    brief.protagonist_count,
    storyIndex,
  );
  const framingAt = (position: number) => FRAMINGS[(position + index) % FRAMINGS.length]!;

  const segments = units.map((unit, position) => {
    const along = <Item>(items: readonly Item[]) =>
      items[Math.floor(((position + 0.5) * items.length) / count)]!;
    const scene = along(scenes);
    const act = along(story.acts);
    const lyric = String(unit.audio_profile.lyrics?.lines[0]?.text ?? '');
    return {
      segment_id: unit.unit_id,
      scene_id: scene.scene_id,
      visual_description: segmentText(brief.language, scene.title, framingAt(position), act),
      narrative_goal: act,
      lyric_interpretation: lyric,
      character_state: say(shotStyleAt(position).expression),
      rhythm_strategy: treatment,
      continuity_in: position > 0 ? say(['承接：', '承接：', 'From: ']) + say(framingAt(position - 1)) : '',
      continuity_out:
        position < count - 1 ? say(['转入：', '轉入：', 'To: ']) + say(framingAt(position + 1)) : '',
      shot_count_range: unit.editing_affordance.recommended_shot_count,
      must_hit_cue_ids: unit.priority_cue_ids,
      generation_mode: MODE_CYCLE[position % MODE_CYCLE.length],
      music_audio_input: isSung && lyric ? { enabled: true, purpose: 'lip_sync' } : {},
    };
  });

  return normalizeScript({
    id: `script_${index + 1}`,
    title: story.title,
    direction: treatment,
    summary: story.summary,
    tags: [brief.mv_type.title, story.mood],
    body: [
      sentences(
        say([`为《${song}》而写。`, `為《${song}》而寫。`, `Written for “${song}”.`]),
        brief.creative_brief,
      ),
      sentences(...story.acts),
      treatment,
    ].join('\n\n'),
    duration_fit: say([
      `全曲 ${length}，按音乐段落分为 ${count} 个片段。`,
      `全曲 ${length}，依音樂段落分為 ${count} 個片段。`,
      `${length} in all, cut into ${count} clips along the song’s sections.`,
    ]),
    protagonist_1_description: lead,
    protagonist_2_description: secondLead,
    scenes,
    segments,
    visualStylePlan: visualStylePlanOf(brief.user_selected_style_ids, brief.single_visual_style, index),
    script_generation_status: 'ready',
  });
}

/** Three different stories with one segment for each unit of the song; their stills are drawn later. */
export function writeScripts(brief: ScriptBrief, draft: MvWorkflowDraft, earlierSets: number): MvScript[] {
  const first = Math.floor(seededRandom(brief.song_title)() * 100) + earlierSets * SCRIPT_COUNT;
  return Array.from({ length: SCRIPT_COUNT }, (_, index) => writeScript(brief, draft, index, first + index));
}
