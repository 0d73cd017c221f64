/** Renders the beat catcher's practice track: `npx tsx scripts/renderPracticeTrack.ts`. Needs ffmpeg. */
import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';

const OUTPUT = fileURLToPath(new URL('../cloud/media/practiceTrack/snail-champion.mp3', import.meta.url));
const SAMPLE_RATE = 32_000;
const BEAT_SECONDS = 60 / 112;
const BAR_BEATS = 4;
const LINE_BEATS = 8;
const INTRO_BEATS = 8;
const OUTRO_BEATS = 6;

/** The first two formants, in hertz. */
const VOWELS = { a: [850, 1300], e: [550, 1400], i: [320, 2400], o: [520, 900], u: [350, 750] };
type Vowel = keyof typeof VOWELS;

/** MIDI notes and vowels of the seven syllables, and the root of the major chord in each of the two bars. */
const LINES = [
  { notes: [64, 64, 67, 67, 69, 67, 64], vowels: 'iauuaii', roots: [48, 48] },
  { notes: [65, 65, 69, 69, 67, 64, 62], vowels: 'eaauoua', roots: [53, 55] },
  { notes: [64, 64, 67, 67, 72, 71, 69], vowels: 'uiaooea', roots: [48, 53] },
  { notes: [67, 69, 67, 65, 64, 62, 60], vowels: 'oouaaaa', roots: [55, 48] },
  { notes: [72, 69, 72, 69, 72, 74, 71], vowels: 'iuiuaea', roots: [53, 55] },
  { notes: [72, 72, 76, 74, 72, 67, 69], vowels: 'eeiaoua', roots: [48, 53] },
  { notes: [69, 69, 72, 72, 74, 76, 74], vowels: 'oeoaaoa', roots: [53, 55] },
  { notes: [74, 76, 74, 71, 67, 71, 72], vowels: 'ooauiaa', roots: [55, 48] },
];
/** In beats. The rest after each line makes the start of the next one easy to hear. */
const SYLLABLE_LENGTHS = [0.5, 0.5, 1, 0.5, 0.5, 1, 1.75];

const endBeat = INTRO_BEATS + LINES.length * LINE_BEATS;
const samples = new Float32Array(Math.ceil((endBeat + OUTRO_BEATS) * BEAT_SECONDS * SAMPLE_RATE));
const hertzOf = (note: number) => 440 * 2 ** ((note - 69) / 12);
const sine = (cycles: number) => Math.sin(2 * Math.PI * cycles);

/** Mixes in a sound, faded at both ends to avoid clicks. */
function add(beat: number, beats: number, sound: (seconds: number) => number): void {
  const first = Math.round(beat * BEAT_SECONDS * SAMPLE_RATE);
  const length = beats * BEAT_SECONDS;
  for (let index = 0; index < length * SAMPLE_RATE; index++) {
    const time = index / SAMPLE_RATE;
    samples[first + index]! += sound(time) * Math.min(1, time / 0.005, (length - time) / 0.05);
  }
}

function sing(beat: number, beats: number, note: number, vowel: Vowel): void {
  const hertz = hertzOf(note);
  const harmonics = Array.from({ length: 9 }, (_, index) => {
    const resonance = (formant: number) => 1 / (1 + ((hertz * (index + 1) - formant) / 160) ** 2);
    return VOWELS[vowel].reduce((sum, formant) => sum + resonance(formant), 0.5) / (index + 1) ** 1.2;
  });
  const gain = 0.3 / Math.hypot(...harmonics);
  add(beat, beats, (time) => {
    const cycles = hertz * time + Math.min(time, 0.5) * 0.3 * sine(5.5 * time);
    const wave = harmonics.reduce((sum, level, index) => sum + level * sine(cycles * (index + 1)), 0);
    return gain * wave * (0.7 + 0.3 * Math.exp(-6 * time));
  });
}

function pluck(beat: number, beats: number, note: number, gain: number): void {
  const hertz = hertzOf(note);
  add(beat, beats, (time) => {
    const overtone = 0.5 * sine(2 * hertz * time) * Math.exp(-9 * time);
    return gain * (sine(hertz * time) + overtone) * Math.exp((-5 * time) / beats);
  });
}

const kick = (beat: number) =>
  add(beat, 0.5, (time) => 0.35 * sine(50 * time + 3 * (1 - Math.exp(-35 * time))) * Math.exp(-14 * time));
const noiseHit = (beat: number, gain: number, decay: number) =>
  add(beat, 0.4, (time) => gain * (Math.random() * 2 - 1) * Math.exp(-decay * time));
const woodblock = (beat: number) => add(beat, 0.3, (time) => 0.2 * sine(1320 * time) * Math.exp(-55 * time));
const triad = (root: number) => [root + 12, root + 16, root + 19];

function accompany(firstBeat: number, root: number): void {
  for (let step = 0; step < BAR_BEATS; step++) {
    const beat = firstBeat + step;
    if (step % 2) noiseHit(beat, 0.09, 28);
    else kick(beat);
    noiseHit(beat + 0.5, 0.035, 80);
    pluck(beat, 0.9, root - (step % 2 ? 5 : 12), 0.17);
    for (const note of triad(root)) pluck(beat + 0.5, 0.5, note, 0.045);
  }
}

accompany(0, 48);
accompany(BAR_BEATS, 55);
LINES.forEach(({ notes, vowels, roots }, line) => {
  let beat = INTRO_BEATS + line * LINE_BEATS;
  // Two clicks count in each line.
  woodblock(beat - 2);
  woodblock(beat - 1);
  for (const [bar, root] of roots.entries()) accompany(beat + bar * BAR_BEATS, root);
  for (const [syllable, beats] of SYLLABLE_LENGTHS.entries()) {
    sing(beat, beats, notes[syllable]!, vowels[syllable] as Vowel);
    beat += beats;
  }
});
kick(endBeat);
for (const [index, note] of [36, ...triad(48), 72].entries()) pluck(endBeat + index / 8, 5, note, 0.12);

const input = ['-f', 'f32le', '-ar', String(SAMPLE_RATE), '-ac', '1', '-i', '-'];
const effects = ['-af', 'aecho=0.9:0.9:67|134:0.14|0.07,alimiter=limit=0.9'];
execFileSync('ffmpeg', ['-y', '-v', 'error', ...input, ...effects, '-b:a', '48k', '-bitexact', OUTPUT], {
  input: Buffer.from(samples.buffer),
});
