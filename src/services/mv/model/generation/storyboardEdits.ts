import { oneOf, toStringList, toText } from '../fields';
import { clipInputFields, GENERATION_MODES } from '../plans/productionOptions';
import { each, listOf, recordOf, sequenceNumber } from '../schema';
import type { MvStoryboard } from './storyboard';

const SHOT_TEXT_FIELDS = [
  'title',
  'scene',
  'characters',
  'action',
  'expression',
  'inner_activity',
  'camera',
  'composition',
  'lighting_color',
  'audio_sync',
  'transition',
  'first_frame_description',
  'middle_shot_description',
  'last_frame_description',
  'final_text',
] as const satisfies (keyof MvStoryboard)[];

export type ShotTextField = (typeof SHOT_TEXT_FIELDS)[number];

/**
 * What the user can edit in a storyboard. The services store exactly these fields, each video version keeps its
 * own copy of them, and an edit is one that changes them.
 */
const EDITABLE_FIELDS = {
  ...each(toText, SHOT_TEXT_FIELDS),
  tags: toStringList,
  subshots: listOf(recordOf({ sequence: sequenceNumber, ...each(toText, ['focus', 'description']) })),
  generation_mode: oneOf(GENERATION_MODES, 'reference_image'),
  music_audio_input: clipInputFields.music_audio_input,
} satisfies { [Field in keyof MvStoryboard]?: unknown };

export type StoryboardEdit = Partial<Pick<MvStoryboard, keyof typeof EDITABLE_FIELDS>>;

/** The texts that a video version is made from. Images and materials stay with the storyboard. */
export const buildStoryboardVersionSnapshot = recordOf(EDITABLE_FIELDS);

export const isStoryboardEdited = (edited: MvStoryboard, storyboard: MvStoryboard): boolean =>
  JSON.stringify(buildStoryboardVersionSnapshot(edited)) !==
  JSON.stringify(buildStoryboardVersionSnapshot(storyboard));
