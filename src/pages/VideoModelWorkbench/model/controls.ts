/*
 * Describes the form's controls as plain data, with builders for the kinds and for common fields.
 * A `Control` names a form field and how it is edited; `FormControl` turns it into an input, and
 * `ViduModeForm` reads the limits of numbers. Builders that take the form read its current values,
 * so their result has to be built anew when the form changes.
 */
import type { ViduAsset, ViduMediaType } from '@/services/mv/model/vidu';
import type { TextKey } from '@/texts/keys';
import type { FieldOf, ViduForm } from './form';
import { allowsOffPeak, resolutionsOf } from './models';

export type Label = TextKey<'viduVideo'>;

/** Shown as the text of `label`, else as `name`, else as its value. */
export interface Option {
  value: string;
  label?: Label;
  name?: string;
}

/**
 * `Value` ties a kind to fields of a fitting type: a number control takes its field from
 * `FieldOf<number>`.
 */
interface Bound<Value> {
  field: FieldOf<Value>;
  label: Label;
  disabled?: boolean;
}

/** A control of the form, as data. */
export type Control =
  | (Bound<string> & {
      kind: 'text';
      maxLength: number;
      rows?: number;
      counted?: boolean;
      placeholder?: Label;
    })
  | (Bound<number> & { kind: 'number'; min: number; max: number; step?: number })
  | (Bound<string> & { kind: 'select' | 'switch'; options: Option[] })
  | (Bound<boolean> & { kind: 'check' })
  | (Bound<string[]> & { kind: 'checks'; options: Option[] })
  | (Bound<ViduAsset[]> & { kind: 'assets'; mediaType: ViduMediaType; max: number })
  | { kind: 'ratio'; field: 'aspectRatio'; only?: string[] }
  | { kind: 'subjects'; field: 'subjects' }
  | { kind: 'keyframes'; field: 'keyframes' };

export const plain = (...values: string[]): Option[] => values.map((value) => ({ value }));

/**
 * Options follow the key order of the object, and JavaScript puts integer-like keys first: `{
 * auto, 5 }` lists `5` before `auto`.
 */
export const labelled = (labels: Record<string, Label>): Option[] =>
  Object.entries(labels).map(([value, label]) => ({ value, label }));

export const text = (
  field: FieldOf<string>,
  label: Label,
  maxLength: number,
  more?: { rows?: number; counted?: boolean; placeholder?: Label },
): Control => ({ kind: 'text', field, label, maxLength, ...more });

export const number = (
  field: FieldOf<number>,
  label: Label,
  min: number,
  max: number,
  step?: number,
): Control => ({ kind: 'number', field, label, min, max, step });

export const select = (
  field: FieldOf<string>,
  label: Label,
  options: Option[],
  disabled?: boolean,
): Control => ({ kind: 'select', field, label, options, disabled });

/**
 * Drawn as pills instead of a drop-down list. The number of options isn't checked.
 */
export const twoWay = (field: FieldOf<string>, label: Label, options: Option[]): Control => ({
  kind: 'switch',
  field,
  label,
  options,
});

export const check = (field: FieldOf<boolean>, label: Label, disabled?: boolean): Control => ({
  kind: 'check',
  field,
  label,
  disabled,
});

/**
 * The first call fixes field and media type, the second gives label and limit: `images(label)`
 * takes one file, `images(label, 3)` up to three.
 */
const slot =
  (field: FieldOf<ViduAsset[]>, mediaType: ViduMediaType) =>
  (label: Label, max = 1): Control => ({ kind: 'assets', field, label, mediaType, max });

export const images = slot('images', 'image');
/**
 * Faces are images too, but have a field of their own, so they don't mix with `images`.
 */
export const faces = slot('faces', 'image');
export const video = slot('videos', 'video');
export const audio = slot('audios', 'audio');

export const DEFAULT_DURATION = { min: 1, max: 16 };

export const prompt = (maxLength = 5000) =>
  text('prompt', 'prompt_label', maxLength, { rows: 5, counted: true });

/**
 * Either limit can be set alone: `duration(4)` runs from 4 to 16.
 */
export const duration = (min = DEFAULT_DURATION.min, max = DEFAULT_DURATION.max) =>
  number('duration', 'duration_label', min, max);

/** The server's aspect ratios, or only some of them. */
export const ratio = (only?: string[]): Control => ({ kind: 'ratio', field: 'aspectRatio', only });

export const resolution = (form: ViduForm) =>
  select('resolution', 'resolution_label', plain(...resolutionsOf(form.model)));

/**
 * The controls in `between` keep their order between the two checkboxes, and `ViduModeForm` draws
 * them in the same grid, as they follow a checkbox. The off-peak box stays visible but disabled
 * when the form doesn't allow it.
 */
export const soundAndQueue = (form: ViduForm, ...between: Control[]): Control[] => [
  check('audio', 'audio_output'),
  ...between,
  check('offPeak', 'off_peak', !allowsOffPeak(form)),
];
