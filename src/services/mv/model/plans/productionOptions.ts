import { clamp } from '@/lib/numbers';
import {
  isTrue,
  nonNegativeInt,
  oneOf,
  positiveInt,
  roundedNumber,
  toFiniteNumber,
  toTrimmedString,
} from '../fields';
import { each, recordOf } from '../schema';

/* The small records and field groups that plans, scripts and storyboards share. */

export const normalizeMusicMode = oneOf(['instrumental'], 'vocal');
export type MvMusicMode = ReturnType<typeof normalizeMusicMode>;

/** What a clip is generated from. */
export const GENERATION_MODES = ['first_frame', 'first_last_frame', 'reference_image'] as const;
export type MvGenerationMode = (typeof GENERATION_MODES)[number];
export const normalizeGenerationMode = oneOf(GENERATION_MODES, 'first_frame');

export const AUDIO_PURPOSES = ['lip_sync', 'beat_sync', 'lip_and_beat'] as const;
export type MvAudioPurpose = (typeof AUDIO_PURPOSES)[number];

export const normalizeAudioPolicy = oneOf(['sfx_only'], 'silent');

const normalizeMusicAudioInput = recordOf({
  enabled: isTrue,
  purpose: oneOf(AUDIO_PURPOSES, ''),
  reason: toTrimmedString,
});
/** Whether the song's own audio drives a clip. */
export type MvMusicAudioInput = ReturnType<typeof normalizeMusicAudioInput>;

export const productionControlFields = {
  frame_control: oneOf(['first_last_frame'], 'first_frame'),
  subject_control: oneOf(['reference'], 'none'),
  audio_policy: normalizeAudioPolicy,
};

export const normalizeProductionMode = recordOf({
  shot_structure: oneOf(['multi_shot'], 'single_shot'),
  ...productionControlFields,
});
/** @public The production choices of a plan unit. */
export type MvProductionMode = ReturnType<typeof normalizeProductionMode>;

export const normalizeShotCountRange = recordOf(each(positiveInt, ['min', 'max']));

export const DEFAULT_TOLERANCE_MS = 100;
export const normalizeToleranceMs = (value: unknown): number => nonNegativeInt(value || DEFAULT_TOLERANCE_MS);

/** A level or confidence from 0 to 1; the middle when unknown. */
export const normalizeUnitLevel = (value: unknown): number => clamp(toFiniteNumber(value ?? 0.5), 0, 1);

export const defaultSubshotFocus = (position: number): string => `镜头${position}的核心表现`;

export const spanFields = each(roundedNumber, ['start_ms', 'end_ms']);
export const hasLength = (span: { start_ms: number; end_ms: number }): boolean => span.end_ms > span.start_ms;

/** The texts about a segment's part of the story, in scripts, storyboards and production units. */
export const STORY_FIELDS = [
  'narrative_goal',
  'story_state_in',
  'story_state_out',
  'lyric_interpretation',
  'visual_arc',
  'character_state',
  'rhythm_strategy',
  'continuity_in',
  'continuity_out',
  'transition_intent',
] as const;

export const clipInputFields = {
  generation_mode: normalizeGenerationMode,
  music_audio_input: normalizeMusicAudioInput,
};

export const branchPlanFields = {
  branch_id: toTrimmedString,
  ...each(positiveInt, ['revision', 'script_revision']),
  status: oneOf(['confirmed'], 'draft'),
};
