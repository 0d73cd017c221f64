import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { decodeAudio } from './decodeAudio';
import { WAV_RATE } from './wav';

it.each(['m4a', 'ogg', 'opus', 'webm'])(
  'decodes a second of silence and one of a tone from %s',
  async (type) => {
    const [sound] = await decodeAudio(new Uint8Array(readFileSync(`cloud/media/tones/tone.${type}`)));
    const loudest = (fromSecond: number) =>
      Math.max(...sound!.slice((fromSecond + 0.2) * WAV_RATE, (fromSecond + 0.8) * WAV_RATE));
    expect(sound!.length / WAV_RATE).toBeCloseTo(2, 0);
    expect(loudest(0)).toBeLessThan(0.02);
    expect(loudest(1)).toBeGreaterThan(0.4);
  },
);
