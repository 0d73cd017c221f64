import { readFile } from 'node:fs/promises';
import { expect, it } from 'vitest';
import { decodeWav } from '../wav';
import { synthesizeTune } from './tunes';

/** Seeds as the URLs of stored songs have them. */
const seeds = [
  [
    '3f0c7a52-91de-4b8e-a6f4-5d2b7c1e9a08',
    'voiceany-b81d4e3a-27f6-4c09-9e5d-0a6c3f7b2e14',
    'song',
    'upload-48213',
  ],
  ['genrejazz-paceslow-voicefemale-playssax-playspiano-5', 'genrerock-scaleminor-pacefast-voicemale-6'],
  ['genrechinese-beatwaltz-bar34-voicechild-playserhu-7', 'genremetal-bpm90-playscello-playsdizi-8'],
  ['solodrums-9', 'voicefemale-solovocals-10', 'soloinstrumental-seaside', 'bar68-sologuitar-11'],
  [
    'genrepop-bpm101-voiceany-joinsviolin-12',
    'genrefolk-scaleminor-bpm84-voicefemale-13-of-genrepop-bpm101-14',
  ],
  [
    'redo20000x31000xab12-in-genrerock-bpm120-voicemale-15',
    'key5-solovocals-take1-cut30000x100000-in-genrejazz-16',
  ],
  ['sologuitar-take2-cut0x100000-redo0x100000xtake2-in-genrelatin-bpm100-voiceany-17'],
].flat();
const SECONDS = 100;
/** Of each song, `keptSongs.wav` has one sample in so many. */
const INTERVAL = 2003;
/** Of full scale. Other versions of Node.js may round sines differently; any other note differs far more. */
const MAX_DIFFERENCE = 0.01;

it('plays kept songs as they were', async () => {
  const [kept] = decodeWav(await readFile(new URL('keptSongs.wav', import.meta.url)))!;
  const length = kept!.length / seeds.length;

  const changed = seeds.filter((seed, index) => {
    const [song] = decodeWav(synthesizeTune(seed, SECONDS))!;
    const before = kept!.subarray(index * length, (index + 1) * length);
    return before.some((value, at) => Math.abs(value - song![at * INTERVAL]!) > MAX_DIFFERENCE);
  });

  expect(changed).toEqual([]);
});
