import { allowLaterPlay } from '@/lib/media/allowLaterPlay';
import { takeAudioFocus } from '@/lib/media/audioFocus';

export interface SoundMix {
  tracks: MediaStreamTrack[];
  stop(): void;
}

/**
 * Plays the sound from its start, through the speaker and into tracks for the recorder. Aborting also ends a
 * start that hangs.
 */
export async function startSoundMix(url: string, signal: AbortSignal): Promise<SoundMix> {
  const context = new AudioContext();
  const element = new Audio(url);
  // For older iPhones, the tap is over as soon as this has waited for the context.
  allowLaterPlay(element);
  let tracks: MediaStreamTrack[] = [];
  const stop = () => {
    signal.removeEventListener('abort', stop);
    element.pause();
    for (const track of tracks) track.stop();
    context.close().catch(() => {});
  };
  signal.addEventListener('abort', stop);

  try {
    const source = context.createMediaElementSource(element);
    const destination = context.createMediaStreamDestination();
    tracks = destination.stream.getAudioTracks();
    source.connect(destination);
    source.connect(context.destination);
    // Another sound mutes only the speaker: the recording continues.
    takeAudioFocus({ pause: () => source.disconnect(context.destination) });
    await context.resume();
    signal.throwIfAborted();
    await element.play();
    return { tracks, stop };
  } catch (error) {
    stop();
    throw error;
  }
}
