import { WAV_RATE } from '../wav';

interface Timbre {
  /** Strengths of the fundamental and its overtones, at the start of a note and later on. */
  attackTone: number[];
  tone: number[];
  attackSeconds: number;
  /** How fast the note dies away; undefined for one that is held. */
  decaySeconds?: number;
  /** In semitones. */
  vibrato?: number;
  /** The vowels at the start of a syllable and while it is held, by their formants in Hz. */
  vowels?: [attack: number[], held: number[]];
}

const saw = [1, 0.5, 0.34, 0.25, 0.2, 0.16, 0.13, 0.1];
/** The spectrum of the vocal cords, before any vowel. */
const overtones = Array.from({ length: 18 }, (_, index) => 1 / (index + 1) ** 0.8);
const mellow = [1, 0.35, 0.14, 0.05];

/** By the instrument names of the app's form, without punctuation, and a few others. */
const timbres = {
  voice: {
    attackTone: overtones,
    tone: overtones,
    attackSeconds: 0.04,
    vibrato: 0.25,
    vowels: [
      [330, 800, 2300],
      [720, 1180, 2700],
    ],
  },
  piano: {
    attackTone: [1, 0.6, 0.4, 0.28, 0.2, 0.12, 0.08],
    tone: mellow,
    attackSeconds: 0.004,
    decaySeconds: 0.9,
  },
  epiano: {
    attackTone: [1, 0.15, 0.1, 0.35, 0, 0.12],
    tone: [1, 0.18, 0.04],
    attackSeconds: 0.005,
    decaySeconds: 1.1,
  },
  synth: { attackTone: saw, tone: [1, 0.45, 0.25, 0.14, 0.08], attackSeconds: 0.008, vibrato: 0.06 },
  organ: {
    attackTone: [1, 0.8, 0.5, 0.3],
    tone: [1, 0.75, 0.45, 0.28, 0, 0.12],
    attackSeconds: 0.015,
    vibrato: 0.08,
  },
  acoustic: {
    attackTone: [1, 0.8, 0.6, 0.45, 0.35, 0.25, 0.2],
    tone: [1, 0.4, 0.2, 0.08],
    attackSeconds: 0.003,
    decaySeconds: 0.6,
  },
  eguitar: {
    attackTone: saw,
    tone: [1, 0.7, 0.55, 0.4, 0.3, 0.2, 0.12],
    attackSeconds: 0.006,
    decaySeconds: 2.4,
  },
  strings: { attackTone: mellow, tone: [1, 0.6, 0.42, 0.28, 0.2, 0.12], attackSeconds: 0.14, vibrato: 0.12 },
  violin: {
    attackTone: [1, 0.5, 0.3],
    tone: [1, 0.7, 0.6, 0.4, 0.3, 0.2],
    attackSeconds: 0.07,
    vibrato: 0.25,
  },
  harp: { attackTone: [1, 0.5, 0.25, 0.12], tone: [1, 0.2, 0.05], attackSeconds: 0.003, decaySeconds: 0.8 },
  marimba: { attackTone: [1, 0, 0, 0.5], tone: [1], attackSeconds: 0.002, decaySeconds: 0.28 },
  sax: {
    attackTone: [0.7, 0.8, 0.5],
    tone: [0.8, 1, 0.7, 0.5, 0.35, 0.2],
    attackSeconds: 0.04,
    vibrato: 0.18,
  },
  flute: { attackTone: [1, 0.4, 0.2], tone: [1, 0.16, 0.06], attackSeconds: 0.06, vibrato: 0.16 },
  trumpet: {
    attackTone: [0.8, 0.7, 0.4],
    tone: [0.8, 1, 0.9, 0.7, 0.5, 0.35, 0.2],
    attackSeconds: 0.03,
    vibrato: 0.12,
  },
  clarinet: {
    attackTone: [1, 0, 0.5],
    tone: [1, 0.04, 0.6, 0.04, 0.35, 0, 0.15],
    attackSeconds: 0.04,
    vibrato: 0.06,
  },
  harmonica: { attackTone: [1, 0.9, 0.6], tone: [1, 0.8, 0.7, 0.5, 0.3], attackSeconds: 0.05, vibrato: 0.2 },
  erhu: {
    attackTone: [1, 0.7, 0.6],
    tone: [1, 0.9, 0.8, 0.5, 0.4, 0.25],
    attackSeconds: 0.06,
    vibrato: 0.38,
  },
  guzheng: {
    attackTone: [1, 0.9, 0.75, 0.5, 0.4, 0.3, 0.2],
    tone: [1, 0.45, 0.2, 0.1],
    attackSeconds: 0.003,
    decaySeconds: 1,
    vibrato: 0.12,
  },
  pipa: {
    attackTone: [1, 0.95, 0.8, 0.65, 0.5, 0.4],
    tone: [1, 0.5, 0.25],
    attackSeconds: 0.002,
    decaySeconds: 0.35,
  },
  pad: { attackTone: mellow, tone: [1, 0.4, 0.22, 0.1], attackSeconds: 0.3, vibrato: 0.08 },
  bass: {
    attackTone: [1, 0.7, 0.4, 0.2, 0.1],
    tone: [1, 0.45, 0.15],
    attackSeconds: 0.006,
    decaySeconds: 1.2,
  },
  synthbass: { attackTone: saw, tone: [1, 0.55, 0.3, 0.15], attackSeconds: 0.005, decaySeconds: 1.6 },
  sub: { attackTone: [1, 0.5, 0.2], tone: [1, 0.12], attackSeconds: 0.006, decaySeconds: 1.8 },
} satisfies Record<string, Timbre>;

export type Instrument = keyof typeof timbres;

export const isPlucked = (name: Instrument): boolean => 'decaySeconds' in timbres[name];

export const isInstrument = (name: string): name is Instrument => Object.hasOwn(timbres, name);

const CYCLE = 1024;
const HIGHEST_OVERTONE_HZ = 7000;
const VIBRATO_HZ = 5.4;
const BRIGHTNESS_SECONDS = 0.12;
const sine = Float32Array.from({ length: CYCLE }, (_, index) => Math.sin((2 * Math.PI * index) / CYCLE));

/** How much of a frequency the vowel lets through. */
const resonance = (vowel: number[], hz: number): number =>
  vowel.reduce((sum, peak) => sum + Math.exp(-(((hz - peak) / (90 + peak / 12)) ** 2)), 0.12);

/** One cycle with these overtones, at the power of a sine. */
function cycleOf(strengths: number[], hz: number, vowel?: number[]): Float32Array {
  const heard = strengths
    .filter((_, index) => (index + 1) * hz < HIGHEST_OVERTONE_HZ)
    .map((strength, index) => strength * (vowel ? resonance(vowel, (index + 1) * hz) : 1));
  const power = Math.hypot(...heard) || 1;
  const cycle = new Float32Array(CYCLE);
  for (const [index, strength] of heard.entries()) {
    for (let at = 0; at < CYCLE; at += 1) {
      cycle[at]! += (strength / power) * sine[(at * (index + 1)) % CYCLE]!;
    }
  }
  return cycle;
}

/** Renders a chord at its longest duration; shorter uses are cut from it. */
export function playChord(instrument: Instrument, pitches: number[], length: number): Float32Array {
  const samples = new Float32Array(length);
  for (const pitch of pitches) addNote(samples, timbres[instrument], pitch);
  return samples;
}

function addNote(samples: Float32Array, timbre: Timbre, pitch: number): void {
  const { attackTone, tone, attackSeconds, decaySeconds, vibrato = 0, vowels } = timbre;
  const hz = 440 * 2 ** ((pitch - 69) / 12);
  const [bright, plain] = [cycleOf(attackTone, hz, vowels?.[0]), cycleOf(tone, hz, vowels?.[1])];
  const step = (hz * CYCLE) / WAV_RATE;
  const vibratoStep = (VIBRATO_HZ * CYCLE) / WAV_RATE;
  const bend = step * (2 ** (vibrato / 12) - 1);
  const attack = attackSeconds * WAV_RATE;
  const fade = decaySeconds ? Math.exp(-1 / (decaySeconds * WAV_RATE)) : 1;
  const dimming = Math.exp(-1 / (BRIGHTNESS_SECONDS * WAV_RATE));

  let [phase, wobble, level, brightness] = [0, 0, 1, 1];
  for (let at = 0; at < samples.length; at += 1) {
    const index = phase | 0;
    const next = (index + 1) % CYCLE;
    const between = phase - index;
    const before = plain[index]! + brightness * (bright[index]! - plain[index]!);
    const after = plain[next]! + brightness * (bright[next]! - plain[next]!);
    samples[at]! += level * (before + between * (after - before)) * (at < attack ? at / attack : 1);
    // The vibrato starts after the attack, as with real players.
    phase = (phase + step + bend * (1 - brightness) * sine[wobble | 0]!) % CYCLE;
    wobble = (wobble + vibratoStep) % CYCLE;
    level *= fade;
    brightness *= dimming;
  }
}
