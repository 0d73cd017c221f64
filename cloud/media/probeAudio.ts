import { ALL_FORMATS, BufferSource, Input } from 'mediabunny';

export interface AudioFormat {
  codec: string;
  durationMs: number;
  sampleRate: number;
  channels: number;
}

export const openMedia = (bytes: Uint8Array): Input =>
  new Input({ source: new BufferSource(bytes), formats: ALL_FORMATS });

/** Reads the length and format of an audio file; null if it is damaged or has no sound. */
export async function probeAudio(bytes: Uint8Array): Promise<AudioFormat | null> {
  try {
    const track = await openMedia(bytes).getPrimaryAudioTrack();
    if (!track) return null;
    const codec = (await track.getCodec()) ?? 'unknown';
    // Adds up the packets, because many files state no length.
    const seconds = await track.computeDuration({ metadataOnly: true });
    const durationMs = Math.round(seconds * 1000);
    if (durationMs < 1) return null;
    return {
      codec: codec.startsWith('pcm') ? 'pcm' : codec,
      durationMs,
      sampleRate: await track.getSampleRate(),
      channels: await track.getNumberOfChannels(),
    };
  } catch {
    return null;
  }
}
