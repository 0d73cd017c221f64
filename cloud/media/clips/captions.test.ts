/*
 * Checks that the caption effects change what is drawn: `picture` renders a cue on a small canvas
 * and returns its raw pixels, to be compared with a plain line halfway through its time.
 */
import { createCanvas } from '@napi-rs/canvas';
import { expect, it } from 'vitest';
import {
  DEFAULT_SUBTITLE_APPEARANCE,
  type MvSubtitleAppearance,
} from '@/services/mv/model/timeline/subtitles';
import { drawCaption } from './captions';

function picture(look: Partial<MvSubtitleAppearance>, time: number): Buffer {
  const ctx = createCanvas(160, 90).getContext('2d');
  const appearance = { ...DEFAULT_SUBTITLE_APPEARANCE, position_y: 50, ...look };
  drawCaption(
    ctx,
    { width: 160, height: 90 },
    { id: 'cue', start: 0, end: 1, text: 'line', ...appearance },
    time,
  );
  return ctx.canvas.data();
}

it.each<[number, Partial<MvSubtitleAppearance>]>([
  [0.04, { effect: 'fade' }],
  [0.1, { effect: 'rise' }],
  [0.1, { effect: 'pop' }],
  [0.5, { effect: 'karaoke' }],
  [0.3, { art_effect: 'ink' }],
  [0.3, { art_effect: 'cinematic' }],
  [0.3, { art_effect: 'impact' }],
  [0.3, { art_effect: 'glitch' }],
  [0.3, { art_effect: 'collage' }],
  [0.3, { art_effect: 'vertical' }],
])('at %s of its time, a line with %o differs from one at rest, and is visible', (time, look) => {
  const moving = picture(look, time);
  expect(moving.equals(picture({}, 0.5))).toBe(false);
  // A new canvas is transparent, with all bytes zero. Without this check, an effect that draws
  // nothing would pass as different.
  expect(moving.some((value) => value > 0)).toBe(true);
});
