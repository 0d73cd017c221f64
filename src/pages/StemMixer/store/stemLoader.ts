import { onWake } from '@/lib/dom/wakeEvents';
import { audioLabFetch } from '@/services/music/audioLab';
import { computePeaks } from '../model/peaks';
import type { StemGroup } from '../model/sources';
import { restoreStemTrack, type StemTrack, type TrackAudio } from '../model/track';
import type { Transport } from '../preview/transport';
import type { MixerSession } from './session';
import type { TrackEdits } from './trackEdits';

export function createStemLoader(session: MixerSession, edits: TrackEdits, transport: Transport) {
  const { get, set } = session;
  let waiting: StemTrack[] = [];
  let running: AbortController | undefined;

  async function loadStemBuffer(url: string, signal: AbortSignal): Promise<AudioBuffer> {
    const response = await audioLabFetch(`source-proxy?source_url=${encodeURIComponent(url)}`, {
      cache: 'default',
      signal,
    });
    if (!response.ok) throw new Error('proxy failed');
    const bytes = await response.arrayBuffer();
    signal.throwIfAborted();
    return session.audioContext().decodeAudioData(bytes);
  }

  /** One stem at a time: decoding a song takes about a hundred megabytes. */
  async function loadWaiting(): Promise<void> {
    running = new AbortController();
    const { signal } = running;
    for (let track = waiting.shift(); track; track = waiting.shift()) {
      const buffer = await loadStemBuffer(track.sourceUrl, signal).catch(() => null);
      if (signal.aborted) return;
      const audio: TrackAudio = {
        buffer,
        peaks: buffer && computePeaks(buffer),
        loading: false,
        error: !buffer,
      };
      edits.updateTrack(track.id, audio, { undo: false });
    }
    running = undefined;
    set({ loadingSource: false });
  }

  function loadOnly(tracks: StemTrack[]): Promise<void> {
    running?.abort();
    waiting = [...tracks];
    return loadWaiting();
  }

  void loadOnly(get().tracks);

  /** Also called when the device is online again. */
  const retryFailed = () => {
    const failed = get().tracks.filter(({ error }) => error);
    for (const { id } of failed) edits.updateTrack(id, { loading: true, error: false }, { undo: false });
    waiting.push(...failed);
    if (!running) void loadWaiting();
  };
  const stopWaking = onWake(['online'], retryFailed);
  session.signal.addEventListener('abort', stopWaking);

  return {
    retryFailed,
    cancel: () => running?.abort(),

    /** Replaces the tracks by new ones for the group's stems. */
    loadStems(group: StemGroup): Promise<void> {
      transport.stopPreview();
      session.storage.mixExport.remove();
      const tracks = group.stems.map(({ stem, title, audio_url }, index, all) =>
        restoreStemTrack(
          { id: `${Date.now()}-${index}`, stem, title, sourceUrl: audio_url },
          index,
          all.length,
        ),
      );
      set({
        group,
        tracks,
        selectedTrackId: tracks[0]?.id ?? null,
        undoStack: [],
        loadingSource: true,
        resultVariants: [],
        exporting: false,
        exportStatus: '',
      });
      return loadOnly(tracks);
    },
  };
}

export type StemLoader = ReturnType<typeof createStemLoader>;
