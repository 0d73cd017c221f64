/*
 * Turns a song's structure and timed lyrics into a reference plan of measurements and a direction
 * plan of advice for filming. Each section is first measured into a profile and wrapped in a unit,
 * and both plans are then mapped from that one list, which keeps their ids, times and anchors in
 * step. The advice comes from fixed tables: the section's label picks a direction, whose pacing
 * and trend in turn pick the rhythm, cutting and light guidance. Nothing is stored between calls.
 */
import type { TimedLine } from '../../../records/lyricTiming';
import { round2, type SectionLabel, type SongStructure } from './structure';

type Section = SongStructure['sections'][number];

/**
 * Pacing and trend are also keys into the two tables of guidance below, so a new value here needs
 * an entry there. The other fields go into the plan as they stand.
 */
interface Direction {
  role: string;
  pacing: 'slow' | 'medium' | 'fast';
  trend: 'rising' | 'steady' | 'falling';
  purpose: string;
  interpretation: string;
  transition: string;
}

/**
 * The record type demands an entry for each section label, so adding a label to the structure
 * fails to compile until it has a direction here.
 */
const DIRECTIONS: Record<SectionLabel, Direction> = {
  intro: {
    role: '前奏',
    pacing: 'slow',
    trend: 'rising',
    purpose: '建立环境与基调',
    interpretation: '声部稀疏，适合用开阔的画面带观众进入场景。',
    transition: '在第一个强拍上切向人物。',
  },
  verse: {
    role: '主歌',
    pacing: 'medium',
    trend: 'steady',
    purpose: '推进叙事，埋下线索',
    interpretation: '律动稳定，适合跟随人物的动作与细节。',
    transition: '用动作或视线衔接下一段。',
  },
  chorus: {
    role: '副歌',
    pacing: 'fast',
    trend: 'rising',
    purpose: '释放情绪，抵达高点',
    interpretation: '能量最饱满，适合更大的运动与景别反差。',
    transition: '在句尾留出一个停顿再离开。',
  },
  bridge: {
    role: '桥段',
    pacing: 'medium',
    trend: 'rising',
    purpose: '制造转折，积蓄力量',
    interpretation: '色彩发生变化，适合更换视角或空间。',
    transition: '逐步加快切换，推入副歌。',
  },
  outro: {
    role: '尾奏',
    pacing: 'slow',
    trend: 'falling',
    purpose: '收束故事，留下余韵',
    interpretation: '声部逐渐退去，适合停留与远离的镜头。',
    transition: '随音乐淡出。',
  },
};

/**
 * The shot range is both advice in the direction plan and a metric in the audio profile. Both read
 * it from here, so they can't disagree.
 */
const PACING = {
  slow: { shots: { min: 1, max: 1 }, rhythm: '保持长镜头，让运动跨越小节。', cuts: '只在段落边界切换' },
  medium: { shots: { min: 1, max: 2 }, rhythm: '让动作落在强拍上。', cuts: '在乐句结尾切换' },
  fast: { shots: { min: 2, max: 3 }, rhythm: '用切镜与动作强调每个重拍。', cuts: '在强拍上切换' },
};

const DYNAMICS = {
  rising: '光线与运动幅度逐步增强。',
  steady: '保持稳定的亮度与运动速度。',
  falling: '放慢运动，让画面逐渐安静。',
};

/**
 * Measures one section by picking the song-wide events that fall inside it. Energy and regularity
 * are not measured again: they are the section's own energy and confidence under other names.
 */
function audioProfile(structure: SongStructure, section: Section, lyrics: TimedLine[]) {
  // The end is exclusive, so an event exactly on a boundary counts once, in the section that
  // starts there.
  const isInside = (ms: number) => ms >= section.start_ms && ms < section.end_ms;
  const within = <Event extends { time_ms: number }>(events: Event[]) =>
    events.filter((event) => isInside(event.time_ms));
  // Needs a section with a length above zero, since the length is the divisor. 20 beats in 10,000
  // ms give 20 * 1000 / 10,000 = 2 per second.
  const perSecond = (count: number) => round2((count * 1000) / (section.end_ms - section.start_ms));
  // The section's own energy keeps the list from being empty when no curve point falls inside, as
  // the maximum of nothing would be -Infinity. With an energy of 0.9 and points at 0.7 and 0.85,
  // the dynamic range is 0.2.
  const levels = [section.energy, ...within(structure.energy_curve).map((point) => point.normalized)];
  // A line belongs to the section it starts in. It keeps its real end, which may lie past the end
  // of that section.
  const lines = lyrics.filter((line) => isInside(line.start));
  const { trend, pacing } = DIRECTIONS[section.label];

  return {
    tempo: {
      global_bpm: structure.tempo_candidates[0]!.bpm,
      beat_density_per_second: perSecond(within(structure.beats).length),
      beat_regularity: section.confidence,
    },
    rhythm: {
      intensity: section.energy,
      onset_density_per_second: perSecond(within(structure.onsets).length),
    },
    dynamics: {
      mean_energy: section.energy,
      dynamic_range: round2(Math.max(...levels) - Math.min(...levels)),
      energy_trend: trend,
    },
    editing_metrics: { recommended_shot_count: PACING[pacing].shots },
    lyrics: {
      lines: lines.map(({ start, end, text }) => ({ start_ms: start, end_ms: end, text })),
      phrase_end_times_ms: lines.map((line) => line.end),
    },
    cue_points: within(structure.downbeats).map(({ id, time_ms, confidence }) => ({
      id,
      time_ms,
      type: 'downbeat',
      strength: confidence,
    })),
  };
}

/**
 * Numbers the units from 1 with two digits, as in unit_01. The anchor is the section's first
 * downbeat, kept as a list that is empty when the section holds no downbeat, so readers must not
 * count on an entry.
 */
function unitsOf(structure: SongStructure, lyrics: TimedLine[]) {
  return structure.sections.map((section, index) => {
    const profile = audioProfile(structure, section, lyrics);
    return {
      id: `unit_${String(index + 1).padStart(2, '0')}`,
      section,
      profile,
      anchorIds: profile.cue_points.slice(0, 1).map((cue) => cue.id),
    };
  });
}

type Unit = ReturnType<typeof unitsOf>[number];

/**
 * Relies on being passed straight to map, which supplies the index for the sequence number. The
 * anchors serve twice, as the boundary's anchors and as the priority cues.
 */
function directionUnit({ id, section, profile, anchorIds }: Unit, index: number) {
  const { role, pacing, trend, purpose, interpretation, transition } = DIRECTIONS[section.label];
  const { shots, rhythm, cuts } = PACING[pacing];
  // Undefined when no line starts in the section. An empty text is treated the same way, and the
  // lyric function then says that the pictures carry the section.
  const firstLine = profile.lyrics.lines[0]?.text;
  return {
    unit_id: id,
    sequence: index + 1,
    start_ms: section.start_ms,
    end_ms: section.end_ms,
    boundary: { anchor_ids: anchorIds, confidence: section.confidence },
    music_role: role,
    music_role_confidence: section.confidence,
    role_evidence: `位于第 ${index + 1} 段，平均能量 ${section.energy}。`,
    audio_summary: `${profile.tempo.global_bpm} BPM，${profile.cue_points.length} 个小节，每秒 ${profile.rhythm.onset_density_per_second} 个起音。`,
    music_interpretation: interpretation,
    structural_function: purpose,
    rhythm_guidance: rhythm,
    dynamic_guidance: DYNAMICS[trend],
    lyric_function: firstLine ? `以“${firstLine}”引出本段画面。` : '本段没有歌词，由画面承担表达。',
    editing_affordance: { pacing, recommended_shot_count: shots, cut_policy: cuts },
    transition_guidance: transition,
    priority_cue_ids: anchorIds,
    audio_profile: profile,
  };
}

/**
 * The two plans that scripts and beat segments build on. Both have one unit for each section, with the same
 * id.
 */
export function planMusic(
  structure: SongStructure,
  lyrics: TimedLine[],
  musicMode: 'vocal' | 'instrumental',
) {
  // Computed once for both plans. The lyric cues are gathered from these units too, so a line that
  // starts outside the sections appears in neither plan. The music mode is only passed on to the
  // direction plan and doesn't remove lyrics.
  const units = unitsOf(structure, lyrics);
  // The first candidate counts as the song's tempo, so the order of that list matters.
  const { bpm, confidence } = structure.tempo_candidates[0]!;
  return {
    musicReferencePlan: {
      schema_version: 'music-reference-v2',
      status: 'ready',
      audio_hash: structure.audio_hash,
      analysis_version: structure.detector_version,
      duration_ms: structure.duration_ms,
      macro_sections: structure.sections,
      generation_units: units.map(({ id, section, profile, anchorIds }) => ({
        id,
        start_ms: section.start_ms,
        end_ms: section.end_ms,
        section_id: section.id,
        confidence: section.confidence,
        boundary_anchor_ids: anchorIds,
        audio_profile: profile,
      })),
      lyric_cues: units.flatMap((unit) => unit.profile.lyrics.lines),
    },
    musicDirectionPlan: {
      schema_version: 'music-direction-v2',
      status: 'ready',
      source_fingerprint: structure.audio_hash,
      music_mode: musicMode,
      duration_ms: structure.duration_ms,
      global_profile: {
        primary_tempo_bpm: bpm,
        tempo_confidence: confidence,
        structure_summary: units.map(({ section }) => DIRECTIONS[section.label].role).join(' → '),
      },
      units: units.map(directionUnit),
    },
  };
}
