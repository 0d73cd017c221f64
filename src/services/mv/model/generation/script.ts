/*
 * Reads generated scripts with their scenes and segments, and tells whether a generation is
 * complete. Lists are cut to fixed sizes, and entries without their essential texts are dropped.
 * Whether the cut or the drop comes first differs between the lists, and this decides which
 * entries survive.
 */
import { asList } from '@/lib/values';
import { optionalText, toFiniteNumber, toStringList, toText } from '../fields';
import { normalizeBranchProductionPlan } from '../plans/branchProductionPlan';
import { clipInputFields, STORY_FIELDS } from '../plans/productionOptions';
import { normalizeVisualStylePlan } from '../plans/visualStylePlan';
import { aliased, anyCase, each, listOf, positionedListOf, recordOf, textOr } from '../schema';
import { imageFields } from './generatedImage';

/** The number of scripts in one generation. */
export const SCRIPT_COUNT = 3;
/**
 * Counts stored entries, including those that are dropped later as incomplete.
 */
export const MAX_SCRIPTS = 4;
const MAX_TAGS = 5;
const MAX_SCENES = 12;
const MAX_SEGMENTS = 24;
const MAX_CUES = 8;

const readScene = recordOf({
  scene_id: aliased(
    'id',
    textOr((position) => `scene_${position}`),
  ),
  label: textOr((position) => `场景${position}`),
  ...each(toText, ['title', 'description']),
});

const readSegment = recordOf({
  segment_id: aliased('id', toText),
  ...each(toText, ['visual_description', 'scene_id', ...STORY_FIELDS]),
  shot_count_range: recordOf(each((value) => Math.max(1, toFiniteNumber(value)), ['min', 'max'])),
  // Empty ids are removed before the cut and so take up no place.
  must_hit_cue_ids: (value) => toStringList(value).slice(0, MAX_CUES),
  ...clipInputFields,
});

/**
 * A scene without an id is numbered by its stored position: if the first two are dropped, the
 * third is still "scene_3".
 */
const readScenes = positionedListOf(readScene, (scene) => scene.description.trim());
/**
 * Segments get no default id, so one without an id is dropped.
 */
const readSegments = listOf(readSegment, (segment) => segment.segment_id.trim());

export const normalizeScript = recordOf({
  id: textOr((position) => `script_${position}`),
  ...each(toText, [
    'title',
    'direction',
    'summary',
    'body',
    'duration_fit',
    'character_scene_brief',
    'composition_notes',
  ]),
  tags: (value) => toStringList(value).slice(0, MAX_TAGS),
  ...each(anyCase(toText), ['protagonist_1_description', 'protagonist_2_description']),
  // Unusable scenes are already gone when the list is cut, so up to twelve usable ones remain.
  scenes: (value) => readScenes(value).slice(0, MAX_SCENES),
  segments: (value) => readSegments(value).slice(0, MAX_SEGMENTS),
  ...imageFields,
  image_error_code: toText,
  image_prompt: aliased('prompt', optionalText),
  /** "pending" while the server is still writing the script. */
  script_generation_status: anyCase(toText),
  branch_production_plan: anyCase(normalizeBranchProductionPlan),
  visualStylePlan: normalizeVisualStylePlan,
});

export type MvScriptScene = ReturnType<typeof readScene>;
export type MvScript = ReturnType<typeof normalizeScript>;

/**
 * The cut comes before the drop here, so a complete script in fifth place does not move up for an
 * incomplete one. A script that is still pending also needs all three texts to be kept.
 */
export const normalizeScripts = (value: unknown): MvScript[] =>
  asList(value)
    .slice(0, MAX_SCRIPTS)
    .map(normalizeScript)
    .filter((script) => script.title && script.summary && script.body);

/**
 * Any other status, even an empty one, counts as finished.
 */
export const isScriptPending = (script: MvScript): boolean => script.script_generation_status === 'pending';

/**
 * Completeness needs enough scripts as well as finished ones, so an empty list is not complete.
 */
export const scriptsComplete = (scripts: readonly MvScript[]): boolean =>
  scripts.length >= SCRIPT_COUNT && !scripts.some(isScriptPending);
