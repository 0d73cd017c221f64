import type { Drum } from './drums';
import type { Instrument } from './instruments';

/**
 * Patterns of one bar in sixteenths. Drums: "x" is a stroke, "o" a soft one. Chords: "x" is held until the next,
 * "s" is short, "a" plays one note of the chord after the other. Bass: steps above the chord's root, "-" is a rest.
 */
export interface Groove {
  drums: Partial<Record<Drum, string>>;
  /** How much later every second eighth or sixteenth comes, in sixteenths. */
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

type GrooveName = keyof typeof grooves;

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
  chords: [Instrument, keyof typeof comps];
  bass: [Instrument, keyof typeof basses];
  lead: Instrument;
  scale?: 'minor' | 'pentatonic' | 'blues';
  /** Chords of four notes. */
  hasSevenths?: true;
}

export const compOf = ({ chords }: Genre): string => comps[chords[1]];
export const bassOf = ({ bass }: Genre): string => basses[bass[1]];

/** By the form's English names, without punctuation. */
export const genres = {
  pop: {
    bpm: [92, 116],
    groove: 'groovepocket',
    chords: ['piano', 'blocks'],
    bass: ['bass', 'steady'],
    lead: 'synth',
  },
  rock: {
    bpm: [116, 138],
    groove: 'rock',
    chords: ['eguitar', 'driving'],
    bass: ['bass', 'eighths'],
    lead: 'eguitar',
  },
  hiphop: {
    bpm: [84, 96],
    groove: 'boombap',
    chords: ['epiano', 'charleston'],
    bass: ['sub', 'deep'],
    lead: 'epiano',
    scale: 'minor',
    hasSevenths: true,
  },
  rb: {
    bpm: [72, 92],
    groove: 'halftime',
    chords: ['epiano', 'held'],
    bass: ['bass', 'steady'],
    lead: 'epiano',
    hasSevenths: true,
  },
  soul: {
    bpm: [76, 100],
    groove: 'groovepocket',
    chords: ['organ', 'held'],
    bass: ['bass', 'steady'],
    lead: 'sax',
    hasSevenths: true,
  },
  chinese: {
    bpm: [66, 88],
    groove: 'polyrhythm',
    chords: ['guzheng', 'broken'],
    bass: ['bass', 'root'],
    lead: 'erhu',
    scale: 'pentatonic',
  },
  folk: {
    bpm: [80, 104],
    groove: 'freerhythm',
    chords: ['acoustic', 'strummed'],
    bass: ['bass', 'twoBeat'],
    lead: 'harmonica',
  },
  funk: {
    bpm: [100, 114],
    groove: 'funkgroove',
    chords: ['eguitar', 'scratched'],
    bass: ['bass', 'slapped'],
    lead: 'trumpet',
    hasSevenths: true,
  },
  electronic: {
    bpm: [112, 126],
    groove: 'fouronfloor',
    chords: ['synth', 'broken'],
    bass: ['synthbass', 'octaves'],
    lead: 'synth',
    scale: 'minor',
  },
  trap: {
    bpm: [130, 148],
    groove: 'trapbeat',
    chords: ['pad', 'held'],
    bass: ['sub', 'deep'],
    lead: 'marimba',
    scale: 'minor',
  },
  edm: {
    bpm: [122, 130],
    groove: 'fouronfloor',
    chords: ['synth', 'offbeats'],
    bass: ['synthbass', 'eighths'],
    lead: 'synth',
    scale: 'minor',
  },
  disco: {
    bpm: [112, 124],
    groove: 'fouronfloor',
    chords: ['eguitar', 'offbeats'],
    bass: ['bass', 'octaves'],
    lead: 'strings',
  },
  synthwave: {
    bpm: [92, 112],
    groove: 'rock',
    chords: ['pad', 'held'],
    bass: ['synthbass', 'eighths'],
    lead: 'synth',
    scale: 'minor',
  },
  lofi: {
    bpm: [70, 86],
    groove: 'boombap',
    chords: ['epiano', 'held'],
    bass: ['bass', 'root'],
    lead: 'piano',
    hasSevenths: true,
  },
  ambient: {
    bpm: [58, 74],
    groove: 'freerhythm',
    chords: ['pad', 'held'],
    bass: ['sub', 'root'],
    lead: 'harp',
  },
  jazz: {
    bpm: [92, 132],
    groove: 'swing',
    chords: ['piano', 'charleston'],
    bass: ['bass', 'walking'],
    lead: 'sax',
    hasSevenths: true,
  },
  blues: {
    bpm: [72, 96],
    groove: 'shuffle',
    chords: ['organ', 'held'],
    bass: ['bass', 'walking'],
    lead: 'eguitar',
    scale: 'blues',
    hasSevenths: true,
  },
  classical: {
    bpm: [72, 100],
    groove: 'freerhythm',
    chords: ['strings', 'held'],
    bass: ['strings', 'root'],
    lead: 'violin',
  },
  score: {
    bpm: [70, 96],
    groove: 'freerhythm',
    chords: ['strings', 'held'],
    bass: ['strings', 'root'],
    lead: 'piano',
    scale: 'minor',
  },
  country: {
    bpm: [96, 120],
    groove: 'shuffle',
    chords: ['acoustic', 'strummed'],
    bass: ['bass', 'twoBeat'],
    lead: 'violin',
  },
  indie: {
    bpm: [98, 124],
    groove: 'syncopated',
    chords: ['acoustic', 'strummed'],
    bass: ['bass', 'eighths'],
    lead: 'epiano',
  },
  metal: {
    bpm: [136, 168],
    groove: 'doubletime',
    chords: ['eguitar', 'driving'],
    bass: ['synthbass', 'eighths'],
    lead: 'eguitar',
    scale: 'minor',
  },
  punk: {
    bpm: [150, 176],
    groove: 'rock',
    chords: ['eguitar', 'driving'],
    bass: ['bass', 'eighths'],
    lead: 'eguitar',
  },
  reggae: {
    bpm: [72, 88],
    groove: 'reggae',
    chords: ['organ', 'skank'],
    bass: ['bass', 'dub'],
    lead: 'trumpet',
  },
  latin: {
    bpm: [94, 112],
    groove: 'latin',
    chords: ['piano', 'offbeats'],
    bass: ['bass', 'bossa'],
    lead: 'trumpet',
    scale: 'minor',
  },
  kpop: {
    bpm: [108, 126],
    groove: 'syncopated',
    chords: ['synth', 'offbeats'],
    bass: ['synthbass', 'steady'],
    lead: 'synth',
  },
} satisfies Record<string, Genre>;
