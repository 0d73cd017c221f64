import type { Drum } from './drums';
import type { Instrument } from './instruments';

/**
 * Patterns of one bar in sixteenths. Drums: "x" is a stroke, "o" a soft one. Chords: "x" is held until the
 * next, "s" is short, "a" plays one note of the chord after the other. Bass: steps above the chord's root,
 * "-" is a rest.
 */
export interface Groove {
  drums: Partial<Record<Drum, string>>;
  /** Delays every second eighth or sixteenth; in sixteenths. */
  swing?: { every: 2 | 4; by: number };
}

export const grooves = {
  groovepocket: { drums: { kick: 'x......x..x.....', snare: '....x.......x...', hat: 'x.o.x.o.x.o.x.o.' } },
  fouronfloor: { drums: { kick: 'x...x...x...x...', clap: '....x.......x...', hat: '..x...x...x...x.' } },
  syncopated: { drums: { kick: 'x..x..x...x.....', snare: '....x.......x..o', hat: 'x.x.x.x.x.x.x.x.' } },
  rock: { drums: { kick: 'x.......x.x.....', snare: '....x.......x...', hat: 'x.x.x.x.x.x.x.x.' } },
  swing: {
    drums: { kick: 'o.......o.......', brush: '....x.......x...', ride: 'x...x.o.x...x.o.' },
    swing: { every: 4, by: 0.67 },
  },
  shuffle: {
    drums: { kick: 'x.......x.....x.', snare: '....x.......x...', hat: 'x.x.x.x.x.x.x.x.' },
    swing: { every: 4, by: 0.67 },
  },
  halftime: { drums: { kick: 'x.........x.....', snare: '........x.......', hat: 'x.o.x.o.x.o.x.o.' } },
  doubletime: { drums: { kick: 'x...x...x...x...', snare: '..x...x...x...x.', hat: 'x.x.x.x.x.x.x.x.' } },
  bossanova: { drums: { kick: 'x.....x.x.....x.', rim: 'x..x..x...x..x..', shaker: 'o.o.x.o.o.o.x.o.' } },
  funkgroove: { drums: { kick: 'x..x..x...x..x..', snare: '....x..o.o..x..o', hat: 'xoxoxoxoxoxoxoxo' } },
  trapbeat: { drums: { kick: 'x......x..x.....', clap: '........x.......', hat: 'x.x.x.xxx.x.xoxo' } },
  drumbass: { drums: { kick: 'x.........x.....', snare: '....x.......x...', hat: 'x.x.x.x.x.x.x.x.' } },
  reggae: {
    drums: { kick: '........x.......', rim: '........x.......', hat: 'x.o.x.o.x.o.x.o.' },
    swing: { every: 4, by: 0.3 },
  },
  latin: {
    drums: {
      kick: 'x.....x.x.....x.',
      rim: '..x.x...x..x..x.',
      shaker: 'x.o.x.o.x.o.x.o.',
      tom: '......x.......xx',
    },
  },
  marching: { drums: { tom: 'x.......x.......', snare: 'x.xxx.x.x.xxx.xx' } },
  boombap: {
    drums: { kick: 'x..x......x.....', snare: '....x.......x...', hat: 'x.x.x.x.x.x.x.x.' },
    swing: { every: 2, by: 0.3 },
  },
  tripletfeel: {
    drums: { kick: 'x.......x.......', snare: '....o.......x...', ride: 'x.x.x.x.x.x.x.x.' },
    swing: { every: 4, by: 0.67 },
  },
  breakbeat: { drums: { kick: 'x.x.......xx....', snare: '....x..o.o..x..o', hat: 'x.x.x.x.x.x.x.x.' } },
  polyrhythm: { drums: { kick: 'x.......x.......', block: 'x..x..x..x..x..x', shaker: 'o.o.o.o.o.o.o.o.' } },
  waltz: { drums: { kick: 'x...........', brush: '....x...x...', hat: 'x...o...o...' } },
  compound: { drums: { kick: 'x.......o...', snare: '......x.....', hat: 'x.o.o.x.o.o.' } },
  freerhythm: { drums: { shaker: '....o.......o...' } },
} satisfies Record<string, Groove>;

export type GrooveName = keyof typeof grooves;

const comps = {
  held: 'x...............',
  blocks: 'x...x...x...x...',
  strummed: 'x...x.x...x.x.x.',
  broken: 'a.a.a.a.a.a.a.a.',
  offbeats: '..s...s...s...s.',
  skank: '....s.......s...',
  charleston: 'x.....s.........',
  scratched: '..s..s.s..s..s.s',
  driving: 'x.x.x.x.x.x.x.x.',
} satisfies Record<string, string>;

const basses = {
  root: '0...............',
  steady: '0.....0.0.....4.',
  eighths: '0.0.0.0.0.0.0.0.',
  octaves: '0.7.0.7.0.7.0.7.',
  walking: '0...2...4...5...',
  dub: '0..-0.4-..0.-...',
  bossa: '0.....4.4.....0.',
  deep: '0.....-...0..-..',
  slapped: '0-.0..7-..0.4-7.',
  twoBeat: '0...-...4...-...',
} satisfies Record<string, string>;

export interface Genre {
  bpm: [slowest: number, fastest: number];
  groove: GrooveName;
  /** With a 7, the chords have four notes. */
  chords: [Instrument, keyof typeof comps, 7?];
  bass: [Instrument, keyof typeof basses];
  lead: Instrument;
  scale?: 'minor' | 'pentatonic' | 'blues';
}

/** The name that is so many places further in a table, which starts again at its end. */
function nameAfter<Name extends string>(table: Record<Name, unknown>, name: Name, places: number): Name {
  const names = Object.keys(table) as Name[];
  return names[(names.indexOf(name) + places) % names.length]!;
}

/** The same instruments with other patterns for chords and bass, up to nine of them; 0 keeps the genre's own. */
export function withPatterns(genre: Genre, take: number): Genre {
  const [chords, comp, ...seventh] = genre.chords;
  const [bass, line] = genre.bass;
  return {
    ...genre,
    chords: [chords, nameAfter(comps, comp, take), ...seventh],
    bass: [bass, nameAfter(basses, line, take)],
  };
}

/** The groove with the drums of another one; 0 keeps its own. */
export const grooveOf = (name: GrooveName, take: number): Groove => ({
  ...grooves[name],
  drums: grooves[nameAfter(grooves, name, take)].drums,
});

export const compOf = ({ chords }: Genre): string => comps[chords[1]];
export const bassOf = ({ bass }: Genre): string => basses[bass[1]];

const genre = (
  bpm: Genre['bpm'],
  groove: GrooveName,
  chords: Genre['chords'],
  bass: Genre['bass'],
  lead: Instrument,
  scale?: Genre['scale'],
): Genre => ({ bpm, groove, chords, bass, lead, scale });

/** By the style names of the app's form, without punctuation. */
export const genres = {
  pop: genre([92, 116], 'groovepocket', ['piano', 'blocks'], ['bass', 'steady'], 'synth'),
  rock: genre([116, 138], 'rock', ['eguitar', 'driving'], ['bass', 'eighths'], 'eguitar'),
  hiphop: genre([84, 96], 'boombap', ['epiano', 'charleston', 7], ['sub', 'deep'], 'epiano', 'minor'),
  rb: genre([72, 92], 'halftime', ['epiano', 'held', 7], ['bass', 'steady'], 'epiano'),
  soul: genre([76, 100], 'groovepocket', ['organ', 'held', 7], ['bass', 'steady'], 'sax'),
  chinese: genre([66, 88], 'polyrhythm', ['guzheng', 'broken'], ['bass', 'root'], 'erhu', 'pentatonic'),
  folk: genre([80, 104], 'freerhythm', ['acoustic', 'strummed'], ['bass', 'twoBeat'], 'harmonica'),
  funk: genre([100, 114], 'funkgroove', ['eguitar', 'scratched', 7], ['bass', 'slapped'], 'trumpet'),
  electronic: genre(
    [112, 126],
    'fouronfloor',
    ['synth', 'broken'],
    ['synthbass', 'octaves'],
    'synth',
    'minor',
  ),
  trap: genre([130, 148], 'trapbeat', ['pad', 'held'], ['sub', 'deep'], 'marimba', 'minor'),
  edm: genre([122, 130], 'fouronfloor', ['synth', 'offbeats'], ['synthbass', 'eighths'], 'synth', 'minor'),
  disco: genre([112, 124], 'fouronfloor', ['eguitar', 'offbeats'], ['bass', 'octaves'], 'strings'),
  synthwave: genre([92, 112], 'rock', ['pad', 'held'], ['synthbass', 'eighths'], 'synth', 'minor'),
  lofi: genre([70, 86], 'boombap', ['epiano', 'held', 7], ['bass', 'root'], 'piano'),
  ambient: genre([58, 74], 'freerhythm', ['pad', 'held'], ['sub', 'root'], 'harp'),
  jazz: genre([92, 132], 'swing', ['piano', 'charleston', 7], ['bass', 'walking'], 'sax'),
  blues: genre([72, 96], 'shuffle', ['organ', 'held', 7], ['bass', 'walking'], 'eguitar', 'blues'),
  classical: genre([72, 100], 'freerhythm', ['strings', 'held'], ['strings', 'root'], 'violin'),
  score: genre([70, 96], 'freerhythm', ['strings', 'held'], ['strings', 'root'], 'piano', 'minor'),
  country: genre([96, 120], 'shuffle', ['acoustic', 'strummed'], ['bass', 'twoBeat'], 'violin'),
  indie: genre([98, 124], 'syncopated', ['acoustic', 'strummed'], ['bass', 'eighths'], 'epiano'),
  metal: genre(
    [136, 168],
    'doubletime',
    ['eguitar', 'driving'],
    ['synthbass', 'eighths'],
    'eguitar',
    'minor',
  ),
  punk: genre([150, 176], 'rock', ['eguitar', 'driving'], ['bass', 'eighths'], 'eguitar'),
  reggae: genre([72, 88], 'reggae', ['organ', 'skank'], ['bass', 'dub'], 'trumpet'),
  latin: genre([94, 112], 'latin', ['piano', 'offbeats'], ['bass', 'bossa'], 'trumpet', 'minor'),
  kpop: genre([108, 126], 'syncopated', ['synth', 'offbeats'], ['synthbass', 'steady'], 'synth'),
};
