const SAMPLE_RATE = 24_000;

export const offlineContext = (seconds: number) =>
  new OfflineAudioContext(2, seconds * SAMPLE_RATE, SAMPLE_RATE);

/** A mono sine of amplitude 1. */
export function tone(hertz: number, seconds: number): AudioBuffer {
  const buffer = new AudioBuffer({ length: seconds * SAMPLE_RATE, sampleRate: SAMPLE_RATE });
  buffer.copyToChannel(
    Float32Array.from({ length: buffer.length }, (_, i) => Math.sin((2 * Math.PI * hertz * i) / SAMPLE_RATE)),
    0,
  );
  return buffer;
}

/** Runs `change` when the rendering reaches that second. */
export function whileRendering(context: OfflineAudioContext, seconds: number, change: () => void): void {
  void context.suspend(seconds).then(() => {
    change();
    return context.resume();
  });
}

const samplesAround = (sound: AudioBuffer, seconds: number, width: number, channel: number) =>
  sound
    .getChannelData(channel)
    .subarray((seconds - width / 2) * SAMPLE_RATE, (seconds + width / 2) * SAMPLE_RATE);

/** The amplitude of a sine wave that is as loud as the sound at that second. */
export function levelAt(sound: AudioBuffer, seconds: number, channel = 0): number {
  const samples = samplesAround(sound, seconds, 0.05, channel);
  return Math.sqrt((2 * samples.reduce((sum, value) => sum + value * value, 0)) / samples.length);
}

/** The frequency, from the upward zero crossings in the half second around that time. */
export function hertzAt(sound: AudioBuffer, seconds: number): number {
  const samples = samplesAround(sound, seconds, 0.5, 0);
  return 2 * samples.filter((value, i) => value >= 0 && samples[i - 1]! < 0).length;
}
