import { clamp } from '../numbers';

const PERIOD_SECONDS = 0.09;
const MAX_DELAY_SECONDS = 0.12;
const MIN_DEPTH_SECONDS = 0.0008;
const MAX_DEPTH_SECONDS = 0.1;
const SMALLEST_CHANGE = 0.001;

function quietly(step: () => void): void {
  try {
    step();
  } catch {
    // The node is already disconnected or stopped.
  }
}

/**
 * Shifts the pitch of live sound without changing its speed. Sawtooth waves, half a period apart, modulate
 * two delay lines. Each line is silent at the moment when its own delay jumps back, while the other one is
 * heard. Everything runs in the audio graph.
 */
export class PreviewPitchShifter {
  readonly input: GainNode;
  readonly output: GainNode;
  private readonly ctx: BaseAudioContext;
  private readonly minSemitones: number;
  private readonly maxSemitones: number;
  private sources: AudioBufferSourceNode[] = [];
  private nodes: AudioNode[] = [];
  private currentSemitones = Number.NaN;

  constructor(ctx: BaseAudioContext, minSemitones = -12, maxSemitones = 12) {
    this.ctx = ctx;
    this.minSemitones = minSemitones;
    this.maxSemitones = maxSemitones;
    this.input = ctx.createGain();
    this.output = ctx.createGain();
    this.setPitch(0);
  }

  setPitch(semitones: number): void {
    const shift =
      Math.abs(semitones) < SMALLEST_CHANGE ? 0 : clamp(semitones, this.minSemitones, this.maxSemitones);
    if (Math.abs(shift - this.currentSemitones) < SMALLEST_CHANGE) return;
    this.currentSemitones = shift;
    this.clearInnerGraph();
    if (shift === 0) this.input.connect(this.output);
    else this.buildSweeps(2 ** (shift / 12));
  }

  destroy(): void {
    this.clearInnerGraph();
    quietly(() => this.output.disconnect());
  }

  private buildSweeps(ratio: number): void {
    const rising = ratio > 1;
    const depth = clamp(Math.abs(ratio - 1) * PERIOD_SECONDS, MIN_DEPTH_SECONDS, MAX_DEPTH_SECONDS);
    for (const phase of [0, 0.5]) {
      const delay = this.ctx.createDelay(MAX_DELAY_SECONDS);
      const gain = this.ctx.createGain();
      gain.gain.value = 0;
      // A falling delay reads faster than it writes, so the pitch rises.
      const sweep = this.wave(phase, (place) => depth * (rising ? 1 - place : place));
      const fade = this.wave(phase, (place) => Math.sin(Math.PI * place) ** 2);
      this.createLoopSource(sweep).connect(delay.delayTime);
      this.createLoopSource(fade).connect(gain.gain);
      this.input.connect(delay).connect(gain).connect(this.output);
      this.nodes.push(delay, gain);
    }
  }

  /** One period of a control wave; `shape` gets the position in the period, from 0 to 1. */
  private wave(phase: number, shape: (place: number) => number): AudioBuffer {
    const length = Math.max(2, Math.round(this.ctx.sampleRate * PERIOD_SECONDS));
    const buffer = this.ctx.createBuffer(1, length, this.ctx.sampleRate);
    const samples = buffer.getChannelData(0);
    for (let i = 0; i < length; i += 1) samples[i] = shape((i / length + phase) % 1);
    return buffer;
  }

  private createLoopSource(buffer: AudioBuffer): AudioBufferSourceNode {
    const source = this.ctx.createBufferSource();
    source.buffer = buffer;
    source.loop = true;
    source.start();
    this.sources.push(source);
    return source;
  }

  private clearInnerGraph(): void {
    quietly(() => this.input.disconnect());
    for (const source of this.sources) {
      quietly(() => source.stop());
      quietly(() => source.disconnect());
    }
    for (const node of this.nodes) quietly(() => node.disconnect());
    this.sources = [];
    this.nodes = [];
  }
}
