import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { probeAudio } from './probeAudio';
import { synthesizeTune } from './tunes/tunes';

const tone = (extension: string) => readFileSync(`cloud/media/tones/tone.${extension}`);
const padded = (hex: string, length: number) => Buffer.concat([Buffer.from(hex, 'hex')], length);
const id3Tag = padded('49443304000000000100', 10 + 128);
const framesAt128And64Kbps = [padded('fffb9400', 384), padded('fffb5400', 192)];
const mp3 = Buffer.concat([id3Tag, ...Array(50).fill(framesAt128And64Kbps).flat()]);
const flac = Buffer.from(
  `664c614380000022bb80bb80${'00'.repeat(6)}03e800f00000bb80${'00'.repeat(16)}fff8750800bb7f55000000b51a`,
  'hex',
);
const appleLossless = Buffer.from(
  tone('m4a')
    .toString('latin1')
    .replace(/mp4a|esds/g, 'alac'),
  'latin1',
);
const aac = Buffer.concat(Array(441).fill(padded('fff150800c9ffc', 100)));

test.each([
  ['WAV', synthesizeTune('a', 2), { codec: 'pcm', durationMs: 2000, sampleRate: 16_000, channels: 1 }],
  [
    'tagged MP3 of varying bit rate',
    mp3,
    { codec: 'mp3', durationMs: 2400, sampleRate: 48_000, channels: 2 },
  ],
  ['FLAC', flac, { codec: 'flac', durationMs: 3000, sampleRate: 16_000, channels: 1 }],
  ['FLAC without stream info', padded('664c6143', 64), null],
  ['M4A', tone('m4a'), { codec: 'aac', durationMs: 2000, sampleRate: 16_000, channels: 1 }],
  ['Apple Lossless', appleLossless, { codec: 'unknown', durationMs: 2000, sampleRate: 16_000, channels: 2 }],
  [
    'recording without a length',
    tone('webm'),
    { codec: 'opus', durationMs: 2019, sampleRate: 48_000, channels: 1 },
  ],
  ['cut-off M4A', tone('m4a').subarray(0, 2000), null],
  ['plain AAC', aac, { codec: 'aac', durationMs: 10_240, sampleRate: 44_100, channels: 2 }],
  ['cut-off WAV', synthesizeTune('a', 2).subarray(0, 20), null],
  ['text', Buffer.from('no sound in here, '.repeat(9)), null],
])('measures a %s', async (_, bytes, format) => {
  expect(await probeAudio(bytes)).toEqual(format);
});
