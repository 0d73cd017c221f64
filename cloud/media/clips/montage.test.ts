/*
 * Tests the picture and the sound of a montage separately. Single-coloured stills stand for the
 * videos, so one pixel in the middle of the frame tells which clip, transition or subtitle
 * `drawMontage` shows at a time. The sound is encoded to Opus and decoded again to measure its
 * loudness.
 */
import { createCanvas } from '@napi-rs/canvas';
import OpusScript from 'opusscript';
import { expect, it } from 'vitest';
import { normalizeSubtitles } from '@/services/mv/model/timeline/subtitles';
import { WAV_RATE } from '../wav';
import { drawMontage, type Montage } from './montage';
import { encodeOpus } from './soundtrack';

const size = { width: 64, height: 36 };

function still(colour: string) {
  const ctx = createCanvas(96, 54).getContext('2d');
  ctx.fillStyle = colour;
  ctx.fillRect(0, 0, 96, 54);
  return ctx.canvas;
}

const clip = (task_id: string, start: number, trim_in: number, trim_out: number, playback_rate = 1) =>
  ({
    clip_id: task_id,
    task_id,
    storyboard_id: 's',
    start,
    track: 0,
    trim_in,
    trim_out,
    playback_rate,
  }) as const;

const montage: Montage = {
  ratio: '16:9',
  seconds: 12,
  // The first clip shows red for two seconds and then green, at double speed and without its first second.
  timeline: [clip('a', 0, 1, 5, 2), clip('b', 2, 0, 4), clip('c', 8, 0, 4)],
  transitions: [{ id: 't', from_clip_id: 'a', to_clip_id: 'b', type: 'fade', duration: 1 }],
  subtitles: normalizeSubtitles([{ start: 9, end: 10, text: '█████', position_y: 50, font_size: 10 }], 12),
  cuts: {},
  songUrl: '',
};
const videos = new Map([
  [
    'a',
    [
      { still: still('#f00'), seconds: 2 },
      { still: still('#0f0'), seconds: 3 },
    ],
  ],
  ['b', [{ still: still('#00f'), seconds: 4 }]],
  ['c', [{ still: still('#000'), seconds: 4 }]],
]);

it.each([
  ['a trimmed clip', 0.4, [255, 0, 0]],
  ['a clip at double speed', 0.6, [0, 255, 0]],
  ['a fade from its last frame', 2.5, [0, 128, 128]],
  ['the next clip', 4, [0, 0, 255]],
  ['an empty stretch', 7, [15, 16, 17]],
  ['a clip without lyrics', 8.5, [0, 0, 0]],
  ['lyrics', 9.5, [255, 255, 255]],
])('shows %s', (_name, seconds, colour) => {
  const { data } = drawMontage(montage, videos, size, seconds).getContext('2d').getImageData(32, 18, 1, 1);
  // A precision of -1 accepts differences below 5.
  expect([...data.subarray(0, 3)]).toEqual(colour.map((value) => expect.closeTo(value, -1)));
});

it('contains the song, followed by silence', () => {
  const tone = Float32Array.from({ length: WAV_RATE }, (_, index) => Math.sin(index / 5) / 2);
  const packets = encodeOpus([new Float32Array(WAV_RATE), tone], 3);
  const decoder = new OpusScript(WAV_RATE, 1);
  const samples = packets.flatMap((packet) => {
    const pcm = decoder.decode(packet);
    return Array.from({ length: pcm.length / 2 }, (_, index) => pcm.readInt16LE(index * 2) / 32_768);
  });
  // Leaves out 0.2 seconds at both ends, where the tone starts or stops.
  const loudnessAt = (second: number) =>
    Math.max(...samples.slice((second + 0.2) * WAV_RATE, (second + 0.8) * WAV_RATE).map(Math.abs));
  expect(samples).toHaveLength(3 * WAV_RATE);
  expect(loudnessAt(0)).toBeGreaterThan(0.2);
  // One channel is silent and the other peaks at 0.5, so their mean peaks at 0.25.
  expect(loudnessAt(0)).toBeLessThan(0.35);
  expect(loudnessAt(2)).toBeLessThan(0.01);
});
