/*
 * Defines the single-track form, restores it from stored data and turns it into request
 * parameters. The constant lists are the source of the types, the options on screen and the check
 * of stored values, so they have to change together with the lookups by mode below.
 */
import { type PassageForm, restorePassageForm } from '@/features/generation/passageForm';
import { asText, type JsonRecord } from '@/lib/values';
import { toMilliseconds } from '../passage/limits';

export const TRACK_MODES = ['vocal', 'accompaniment', 'instrument'] as const;
/**
 * The empty string means no preference. Being falsy, it is also what keeps the gender out of the
 * request.
 */
export const VOCAL_GENDERS = ['', 'female', 'male'] as const;

/**
 * The keys are stored in the form and used in translation names; the values are sent as
 * generate_type.
 */
const TRACK_GENERATE_TYPES = {
  guitar: 'Guitar',
  keyboard: 'Keyboard',
  drums: 'Drums',
  bass: 'Bass',
  percussion: 'Percussion',
  strings: 'Strings',
  synth: 'Synth',
  fx: 'FX',
  brass: 'Brass',
  woodwinds: 'Woodwinds',
};

type Instrument = keyof typeof TRACK_GENERATE_TYPES;

/**
 * Object.keys is typed as string[], hence the cast. The order of the object above is the order of
 * the options.
 */
export const TRACK_INSTRUMENTS = Object.keys(TRACK_GENERATE_TYPES) as Instrument[];

export interface SingleTrackState extends PassageForm {
  mode: (typeof TRACK_MODES)[number];
  instrument: Instrument;
  prompt: string;
  lyrics: string;
  vocalGender: (typeof VOCAL_GENDERS)[number];
}

/**
 * A stored value that is no longer in its list falls back to a default instead of reaching the
 * form.
 */
export const restoreTrackForm = (stored: JsonRecord): SingleTrackState => ({
  ...restorePassageForm(stored),
  mode: TRACK_MODES.find((mode) => mode === stored.mode) ?? 'vocal',
  instrument: TRACK_INSTRUMENTS.find((instrument) => instrument === stored.instrument) ?? 'guitar',
  prompt: asText(stored.prompt),
  lyrics: asText(stored.lyrics),
  vocalGender: VOCAL_GENDERS.find((gender) => gender === stored.vocalGender) ?? '',
});

const defaultTrackPrompt = ({ mode, instrument }: SingleTrackState): string =>
  ({
    vocal: 'Generate an isolated lead vocal track that fits the supplied instrumental segment.',
    accompaniment:
      'Generate a complete instrumental accompaniment track that fits the supplied vocal segment.',
    instrument: `Generate an isolated ${instrument} track that fits the supplied music segment.`,
  })[mode];

/** Lyrics and gender are kept in every mode, but sent only for a vocal track. */
export function trackParams(form: SingleTrackState) {
  const { mode, range, vocalGender } = form;
  // For mode 'instrument' with 'bass' the type is 'Bass'; the other two modes ignore the chosen
  // instrument.
  const types = {
    vocal: 'Vocals',
    accompaniment: 'Instrumental',
    instrument: TRACK_GENERATE_TYPES[form.instrument],
  };
  const lyrics = form.lyrics.trim();
  // Spreading false or an empty string adds no key, so blank lyrics and an unset gender are absent
  // from the request, not sent empty.
  return {
    generate_type: types[mode],
    generate_start: toMilliseconds(range.start),
    generate_end: toMilliseconds(range.end),
    ...(mode === 'vocal' && lyrics && { lyrics }),
    prompt: form.prompt.trim() || defaultTrackPrompt(form),
    ...(mode === 'vocal' && vocalGender && { vocal_gender: vocalGender }),
  };
}
