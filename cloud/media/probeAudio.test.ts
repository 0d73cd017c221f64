import { expect, test } from 'vitest';
import { probeAudio } from './probeAudio';
import { synthesizeTune } from './tunes/tunes';

const padded = (hex: string, length: number) => Buffer.concat([Buffer.from(hex, 'hex')], length);
const id3Tag = padded('49443304000000000100', 10 + 128);
const framesAt128And64Kbps = [padded('fffb9400', 384), padded('fffb5400', 192)];
const mp3 = Buffer.concat([id3Tag, ...Array(50).fill(framesAt128And64Kbps).flat()]);
const flac = padded(`664c614300000022${'00'.repeat(10)}0bb802f000023280`, 64);
const ogg = Buffer.concat([
  padded('4f67675300020000000000000000', 28),
  padded('4f707573486561640102', 19),
  padded('4f676753000480320200000000000000', 40),
]);
const aac = Buffer.concat(Array(441).fill(padded('fff150800c9ffc', 100)));

test.each([
  ['WAV', synthesizeTune('a', 2), { codec: 'pcm', durationMs: 2000, sampleRate: 16_000, channels: 1 }],
  [
    'tagged MP3 of varying bit rate',
    mp3,
    { codec: 'mp3', durationMs: 2400, sampleRate: 48_000, channels: 2 },
  ],
  ['FLAC', flac, { codec: 'flac', durationMs: 3000, sampleRate: 48_000, channels: 2 }],
  ['FLAC without stream info', padded('664c6143', 64), null],
  ['Ogg', ogg, { codec: 'opus', durationMs: 3000, sampleRate: 48_000, channels: 2 }],
  ['plain AAC', aac, { codec: 'aac', durationMs: 10_240, sampleRate: 44_100, channels: 2 }],
  ['cut-off WAV', synthesizeTune('a', 2).subarray(0, 20), null],
  ['text', Buffer.from('no sound in here, '.repeat(9)), null],
])('measures a %s', (_, bytes, format) => {
  expect(probeAudio(bytes)).toEqual(format);
});
