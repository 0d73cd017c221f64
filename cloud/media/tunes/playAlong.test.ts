import { expect, it } from 'vitest';
import { decodeWav, encodeSound, type Sound, WAV_RATE } from '../wav';
import { passageSeed } from './derivedSeeds';
import { findBeats, findMajorKey } from './listening';
import { playAlong } from './playAlong';
import { tuneSeed } from './style';
import { synthesizeTune } from './tunes';

/** A song in D flat major or its parallel minor scale, which begins after a moment of silence. */
function record(genre: string, bpm: number, scale: string): Sound {
  const seed = tuneSeed({ genres: [genre], bpm, scale, voice: 'Female' }, 'a');
  const [tune] = decodeWav(synthesizeTune(`key6-${seed}`, 40))!;
  const silence = 0.2 * WAV_RATE;
  return [Float32Array.from({ length: tune!.length + silence }, (_, i) => tune![i - silence] ?? 0)];
}

function distanceFromBeat(seconds: number, bpm: number): number {
  const beats = (seconds * bpm) / 60;
  return (Math.abs(beats - Math.round(beats)) * 60) / bpm;
}

it.each([
  ['Pop', 97, 'major', 1],
  ['Jazz', 120, 'minor', 4],
  ['Folk', 84, 'major', 1],
  ['Metal', 148, 'minor', 4],
])('hears the tempo, beats and key of %s', (genre, bpm, scale, key) => {
  const [song] = record(genre, bpm, scale);
  const heard = findBeats(song!);
  expect(heard.bpm).toBe(bpm);
  expect(distanceFromBeat(heard.offset - 0.2, bpm)).toBeLessThan(0.03);
  expect(findMajorKey(song!)).toBe(key);
});

it('replaces a passage of a recording and nothing else', async () => {
  const song = record('Pop', 97, 'major');
  const seed = passageSeed(tuneSeed({ genres: ['Pop'], voice: 'any' }, 'b'), 10_000, 20_000, 'c');
  const [edited] = decodeWav(await playAlong(seed, 40, encodeSound(song)))!;

  const differenceIn = (from: number, to: number) =>
    edited!
      .subarray(from * WAV_RATE, to * WAV_RATE)
      .reduce((most, value, i) => Math.max(most, Math.abs(value - song[0]![i + from * WAV_RATE]!)), 0);
  expect(edited!.length).toBe(song[0]!.length);
  expect(Math.max(differenceIn(0, 10), differenceIn(20, 40))).toBeLessThan(0.001);
  expect(differenceIn(11, 19)).toBeGreaterThan(0.2);
  // The new part keeps the beats of the song.
  const { bpm, offset } = findBeats(edited!.subarray(10.2 * WAV_RATE, 20 * WAV_RATE));
  expect(bpm).toBe(97);
  expect(distanceFromBeat(offset + 10, bpm)).toBeLessThan(0.03);
});
