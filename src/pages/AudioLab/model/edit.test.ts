import { expect, it } from 'vitest';
import { DEFAULT_CONTROLS, fromCenteredSlider, toCenteredSlider } from './controls';
import { type Edit, mp3DisplayName, playbackSegment, previewFields, renderFields } from './edit';

const edit = (changes: Partial<Edit>): Edit => ({
  ...DEFAULT_CONTROLS,
  sourceUrl: 'song',
  trimStart: 0,
  trimEnd: 60,
  duration: 60,
  ...changes,
});

it.each([
  ['tempo', 0, 0.5],
  ['tempo', 25, 0.75],
  ['tempo', 75, 1.5],
  ['gain', 25, -12],
  ['gain', 50, 0],
  ['gain', 100, 12],
] as const)('maps the %s slider at %i to %d and back', (control, position, value) => {
  expect([fromCenteredSlider(control, position), toCenteredSlider(control, value)]).toEqual([
    value,
    position,
  ]);
});

it.each([
  ['inside the trim', 15, { start: 15, end: 20 }],
  ['before it', 3, { start: 10, end: 20 }],
  ['at its end', 20, { start: 10, end: 20 }],
  ['just before its end', 19.9, { start: 10, end: 20 }],
])('plays from a cursor %s', (_name, time, segment) => {
  expect(playbackSegment(edit({ trimStart: 10, trimEnd: 20 }), time)).toEqual(segment);
});

it('sends a trim only when it cuts something', () => {
  expect(renderFields(edit({ trimStart: 0.04, trimEnd: 59.96 }))).not.toHaveProperty('trim_start_seconds');
  expect(renderFields(edit({ trimEnd: 59.9 }))).toMatchObject({
    trim_start_seconds: 0,
    trim_end_seconds: 59.9,
  });
});

it.each([
  [40, 15],
  [0.2, 0.25],
])('asks for a preview of a %d s segment with %d s', (end, seconds) => {
  expect(previewFields(edit({}), { start: 0, end }).preview_duration_seconds).toBe(seconds);
});

it.each([
  ['My Song.flac', 'My Song.mp3'],
  [' .wav', 'Audio.mp3'],
])('shows the title "%s" as %s', (title, name) => expect(mp3DisplayName(title, 'Audio')).toBe(name));
