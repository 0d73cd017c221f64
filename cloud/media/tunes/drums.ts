import { seededRandom } from '../random';
import { WAV_RATE } from '../wav';

interface Stroke {
  seconds: number;
  /** The drum's pitch falls from the first frequency to the second. */
  hz: [from: number, to: number];
  tone: number;
  noise: number;
  /** Whether the noise lacks low frequencies. */
  isThin?: boolean;
}

const strokes = {
  kick: { seconds: 0.28, hz: [150, 46], tone: 1.5, noise: 0.04 },
  snare: { seconds: 0.2, hz: [230, 170], tone: 0.5, noise: 0.75 },
  clap: { seconds: 0.16, hz: [400, 400], tone: 0, noise: 0.9, isThin: true },
  rim: { seconds: 0.05, hz: [820, 780], tone: 0.6, noise: 0.15 },
  brush: { seconds: 0.18, hz: [200, 200], tone: 0, noise: 0.35 },
  hat: { seconds: 0.05, hz: [6000, 6000], tone: 0, noise: 0.58, isThin: true },
  ride: { seconds: 0.3, hz: [3100, 3100], tone: 0.05, noise: 0.22, isThin: true },
  shaker: { seconds: 0.07, hz: [5000, 5000], tone: 0, noise: 0.36, isThin: true },
  tom: { seconds: 0.4, hz: [130, 88], tone: 1.1, noise: 0.05 },
  block: { seconds: 0.07, hz: [1150, 1100], tone: 0.5, noise: 0.05 },
  crash: { seconds: 1.4, hz: [4000, 4000], tone: 0, noise: 0.4, isThin: true },
} satisfies Record<string, Stroke>;

export type Drum = keyof typeof strokes;

function record({ seconds, hz, tone, noise, isThin = false }: Stroke): Float32Array {
  const random = seededRandom(`drum ${seconds}`);
  const length = Math.round(seconds * WAV_RATE);
  let [phase, lastHiss] = [0, 0];
  return Float32Array.from({ length }, (_, at) => {
    const through = at / length;
    phase += (2 * Math.PI * (hz[1] + (hz[0] - hz[1]) * Math.exp(-9 * through))) / WAV_RATE;
    const hiss = random() * 2 - 1;
    const heard = isThin ? (hiss - lastHiss) * 0.7 : hiss;
    lastHiss = hiss;
    const level = Math.exp(-5 * through) * (1 - through);
    return level * (tone * Math.sin(phase) + noise * heard);
  });
}

const recorded = new Map<Drum, Float32Array>();

export function hitDrum(drum: Drum): Float32Array {
  const samples = recorded.get(drum) ?? record(strokes[drum]);
  recorded.set(drum, samples);
  return samples;
}
