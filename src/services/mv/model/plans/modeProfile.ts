/*
 * Reads the overall production choices of a branch, combining the shared branch and control fields
 * with its own hints. Unlike the plans made of units, it sets no condition on its content beyond
 * what documentOf requires.
 */
import { clamp } from '@/lib/numbers';
import { isTrue, oneOf, roundedNumber, toTrimmedString } from '../fields';
import { documentOf, each, recordOf } from '../schema';
import { branchPlanFields, productionControlFields } from './productionOptions';

const MAX_RECOMMENDED_SCENES = 3;

export const normalizeModeProfile = documentOf(
  'mode-profile-v1',
  recordOf({
    ...branchPlanFields,
    shot_tendency: oneOf(['multi_shot', 'mixed'], 'single_shot'),
    ...productionControlFields,
    // Keeps the count from 1 to 3: a stored 0 becomes 1, and 7 becomes 3.
    recommended_scene_count: (value) => clamp(roundedNumber(value), 1, MAX_RECOMMENDED_SCENES),
    ...each(isTrue, ['needs_wardrobe_states', 'needs_key_props']),
    guidance: toTrimmedString,
  }),
);

/** How a branch is to be produced overall. */
export type ModeProfile = NonNullable<ReturnType<typeof normalizeModeProfile>>;
