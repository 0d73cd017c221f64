/*
 * Checks the styles and line breaks of plain cues, and the cue gesture, which is driven with bare
 * pointer objects instead of DOM events. The order of calls matters in the gesture tests, because
 * a down stores the press that later moves start from.
 */
import { expect, it } from 'vitest';
import { DEFAULT_SUBTITLE_APPEARANCE, type MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import { plainSubtitleStyle, plainSubtitleText } from './cueStyle';
import { createSubtitleGesture } from './subtitleGesture';

/**
 * The cue lasts from 0 to 100, so a playhead value is also the percentage of the cue that has
 * passed.
 */
const cue: MvSubtitle = {
  ...DEFAULT_SUBTITLE_APPEARANCE,
  id: 'cue',
  start: 0,
  end: 100,
  text: 'abc',
  position_y: 50,
  font_size: 4,
};

it.each([
  ['fade', 4, { opacity: 0.5 }],
  ['fade', 96, { opacity: expect.closeTo(0.5) }],
  ['rise', 9, { transform: 'translateY(12px)' }],
  ['pop', 0, { transform: 'scale(0.84)' }],
  ['karaoke', 25, { '--karaoke-fill': expect.stringContaining('#FFFFFF 25%') }],
] as const)('"%s" at %d percent', (effect, playhead, style) => {
  expect(plainSubtitleStyle({ ...cue, effect }, playhead)).toMatchObject(style);
});

it.each([
  ['外婆忘了 今天是几月几', '外婆忘了\n今天是几月几'],
  ['我走得慢 你说没关系', '我走得慢 你说没关系'],
  ['我 在公司楼下等了一个晚上', '我 在公司楼下等了一个晚上'],
  ['We sang the road along', 'We sang the\nroad along'],
])('"%s" breaks at a space only if it is too long and both halves fit', (text, shown) => {
  expect(plainSubtitleText({ ...cue, text, font_size: 5.2 }, 9 / 16)).toBe(shown);
});

const at = (pointerId: number, clientX: number, clientY = 50) => ({ pointerId, clientX, clientY });
const press = {
  cue,
  isOnHandle: false,
  frame: { left: 0, top: 0, width: 200, height: 100 },
  box: { width: 80, height: 10 },
};

// The box is 80 of 200 pixels wide, so its centre can't pass 80 percent. Half its height is only 5
// percent, so the vertical stop at 8 comes from the position range.
it('a drag keeps the whole cue inside the frame', () => {
  const gesture = createSubtitleGesture();
  gesture.down(at(1, 100), press);
  expect(gesture.move(at(1, 120, 60))?.patch).toEqual({ position_x: 60, position_y: 60 });
  expect(gesture.move(at(1, 900, -900))?.patch).toEqual({ position_x: 80, position_y: 8 });
});

// The cue's centre is at x 100. The handle goes from 40 to 60 pixels away from it, so the size 4
// grows by 1.5 to 6; the wide pinch stops at the upper limit of 10.
it('the handle and a pinch resize it, and the finger left from a pinch does nothing', () => {
  const gesture = createSubtitleGesture();
  gesture.down(at(1, 140), { ...press, isOnHandle: true });
  expect(gesture.move(at(1, 160))?.patch).toEqual({ font_size: 6 });
  gesture.down(at(2, 180), press);
  expect(gesture.move(at(2, 900))?.patch).toEqual({ font_size: 10 });
  gesture.up(at(2, 900));
  expect(gesture.move(at(1, 10))).toBeNull();
});
