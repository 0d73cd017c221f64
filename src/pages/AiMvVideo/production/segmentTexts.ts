import { asRecord } from '@/lib/values';
import { toText } from '@/services/mv/model/fields';
import { formatMetric, formatMsClock } from '@/services/mv/model/formatters';
import type { BeatSegment } from '@/services/mv/model/plans/beatSegmentPlan';
import type { MusicDirectionUnit } from '@/services/mv/model/plans/musicDirectionPlan';
import type { MvAudioAnalysis } from '@/services/mv/model/song/audioAnalysis';
import { type MvTextKey, mvText } from '../store/texts';

export type Fact = [term: string, value: string];

const TRENDS = ['rising', 'falling', 'steady'] as const;

export const shortLabel = (key: string): string => key.replace(/^(seg|unit)_/, '');

export const formatSpan = (span: { start_ms: number; end_ms: number }): string =>
  `${formatMsClock(span.start_ms)}-${formatMsClock(span.end_ms)}`;

/** Facts without a value are left out. */
const factsOf = (rows: [MvTextKey | 'BPM', unknown][]): Fact[] =>
  rows.filter(([, value]) => value).map(([key, value]) => [key === 'BPM' ? key : mvText(key), String(value)]);

export function analysisFacts(analysis: MvAudioAnalysis, segmentCount: number): Fact[] {
  const { duration_ms, sample_rate, bitrate, strongest_window: strongest } = analysis;
  const tempos = analysis.tempo_candidates
    .filter(({ bpm }) => bpm > 0)
    .map(({ bpm }) => `${bpm.toFixed(1)} BPM`);
  return factsOf([
    ['fact_duration', duration_ms && formatMsClock(duration_ms)],
    ['audio_analysis_tempo', tempos.join(' / ')],
    ['audio_analysis_sample_rate', sample_rate && `${sample_rate} Hz`],
    ['audio_analysis_channels', analysis.channels],
    ['audio_analysis_codec', analysis.codec?.trim()],
    ['audio_analysis_bitrate', bitrate && `${Math.round(bitrate / 1000)} kbps`],
    [
      'audio_analysis_strongest_window',
      strongest && strongest.end_ms > strongest.start_ms && formatSpan(strongest),
    ],
    ['audio_analysis_segments', segmentCount || analysis.sections.length],
  ]);
}

const metric = (value: unknown, unit = '', decimals = 2): string =>
  value === undefined || value === null ? '' : formatMetric(value, decimals) + unit;

function shotRange(range: unknown): string {
  const { min = 1, max = min } = asRecord(range);
  return range ? `${min}-${max}` : '';
}

export function segmentMetrics(segment: BeatSegment, unit: MusicDirectionUnit | undefined): Fact[] {
  const profile = Object.keys(segment.audio_profile).length > 0 ? segment.audio_profile : unit?.audio_profile;
  const { tempo, rhythm, dynamics, editing_metrics } = profile ?? {};
  const trend = TRENDS.find((known) => known === dynamics?.energy_trend);
  return factsOf([
    ['beat_segment_music_role', unit?.music_role],
    ['BPM', metric(tempo?.global_bpm, '', 1)],
    ['beat_segment_beat_density', metric(tempo?.beat_density_per_second, '/s')],
    ['beat_segment_regularity', metric(tempo?.beat_regularity)],
    ['beat_segment_rhythm_intensity', metric(rhythm?.intensity)],
    ['beat_segment_onset_density', metric(rhythm?.onset_density_per_second, '/s')],
    ['beat_segment_mean_energy', metric(dynamics?.mean_energy)],
    ['beat_segment_dynamic_range', metric(dynamics?.dynamic_range)],
    [
      'beat_segment_energy_trend',
      trend ? mvText(`beat_segment_energy_${trend}`) : toText(dynamics?.energy_trend),
    ],
    [
      'beat_segment_shot_range',
      shotRange(unit?.editing_affordance.recommended_shot_count ?? editing_metrics?.recommended_shot_count),
    ],
  ]);
}

export function segmentGuidance(segment: BeatSegment, unit: MusicDirectionUnit | undefined): Fact[] {
  const cues = segment.must_hit_cue_ids.length > 0 ? segment.must_hit_cue_ids : unit?.priority_cue_ids;
  return factsOf([
    ['beat_segment_audio_summary', unit?.audio_summary],
    ['beat_segment_director_interpretation', unit?.music_interpretation],
    ['beat_segment_structural_function', unit?.structural_function],
    ['beat_segment_role_evidence', unit?.role_evidence],
    ['beat_segment_director_rhythm', unit?.rhythm_guidance],
    ['beat_segment_director_dynamics', unit?.dynamic_guidance],
    ['beat_segment_lyric_function', unit?.lyric_function],
    ['beat_segment_cut_policy', unit?.editing_affordance.cut_policy],
    ['beat_segment_director_transition', unit?.transition_guidance],
    ['beat_segment_narrative_goal', segment.narrative_goal],
    ['beat_segment_character_state', segment.character_state],
    ['beat_segment_rhythm_strategy', segment.rhythm_strategy],
    ['beat_segment_continuity', [segment.continuity_in, segment.continuity_out].filter(Boolean).join(' -> ')],
    ['beat_segment_priority_cues', cues?.join(', ')],
  ]);
}
