import { encodeWav, WAV_RATE } from '../wav';
import { arrange } from './arrange';
import { hitDrum } from './drums';
import { type Instrument, playChord } from './instruments';
import { addRoom } from './room';
import type { Sound } from './score';
import { readStyle } from './style';

export const MAX_TUNE_SECONDS = 600;

const RELEASE_SAMPLES = 640;
const FADE_OUT_SECONDS = 1.5;
/** The loudness of every song. It leaves headroom for mastering; higher peaks are softly clipped. */
const LOUDNESS = 0.12;
const KNEE = 0.7;

const samplesIn = (seconds: number) => Math.round(seconds * WAV_RATE);

/** Mixes in a longer recording for `length` samples, and then fades it out quickly. */
function mixIn(
  mix: Float32Array,
  recording: Float32Array,
  start: number,
  length: number,
  gain: number,
): void {
  const end = Math.min(length, recording.length, mix.length - start);
  for (let at = 0; at < end; at += 1) mix[start + at]! += recording[at]! * gain;
  const released = Math.min(end + RELEASE_SAMPLES, recording.length, mix.length - start);
  for (let at = end; at < released; at += 1) {
    mix[start + at]! += recording[at]! * gain * (1 - (at - end) / RELEASE_SAMPLES);
  }
}

type Note = Extract<Sound, { instrument: Instrument }>;

/**
 * Renders each note and chord only once, at its longest duration, since synthesis costs far more than mixing.
 */
function recordNotes(notes: Note[]): (note: Note) => Float32Array {
  const nameOf = ({ instrument, pitches }: Note) => `${instrument} ${pitches}`;
  const longest = new Map<string, Note>();
  for (const note of notes) {
    if (note.length > (longest.get(nameOf(note))?.length ?? 0)) longest.set(nameOf(note), note);
  }
  const recordings = new Map(
    [...longest].map(([name, { instrument, pitches, length }]) => [
      name,
      playChord(instrument, pitches, samplesIn(length) + RELEASE_SAMPLES),
    ]),
  );
  return (note) => recordings.get(nameOf(note))!;
}

function render(sounds: Sound[], length: number): Float32Array {
  const mix = new Float32Array(length);
  const heard = sounds.filter(({ at }) => samplesIn(at) < length);
  const recordingOf = recordNotes(heard.filter((sound) => 'instrument' in sound));
  for (const sound of heard) {
    const recording = 'drum' in sound ? hitDrum(sound.drum) : recordingOf(sound);
    const played = 'drum' in sound ? recording.length : samplesIn(sound.length);
    mixIn(mix, recording, samplesIn(sound.at), played, sound.gain);
  }
  addRoom(mix);
  return mix;
}

/** Normalises a song to the common loudness. */
function master(mix: Float32Array): Int16Array {
  const { length } = mix;
  let power = 0;
  for (let at = 0; at < length; at += 1) power += mix[at]! * mix[at]!;
  const gain = LOUDNESS / (Math.sqrt(power / length) || 1);
  const fadeSamples = Math.min(samplesIn(FADE_OUT_SECONDS), length / 4);
  const samples = new Int16Array(length);
  for (let at = 0; at < length; at += 1) {
    let value = mix[at]! * gain;
    const over = Math.abs(value) - KNEE;
    if (over > 0) value = Math.sign(value) * (KNEE + (1 - KNEE) * Math.tanh(over / (1 - KNEE)));
    samples[at] = value * 32_000 * Math.min(1, (length - at) / fadeSamples);
  }
  return samples;
}

/** Renders a song in the style of its seed, see `tuneSeed`, as WAV. */
export function synthesizeTune(seed: string, seconds: number): Uint8Array<ArrayBuffer> {
  const sounds = arrange(seed, seconds, readStyle(seed));
  return encodeWav(master(render(sounds, samplesIn(seconds))));
}
