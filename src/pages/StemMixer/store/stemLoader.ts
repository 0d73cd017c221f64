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
  let running: AbortController | undefined;

  async function loadStemBuffer(url: string, signal: AbortSignal): Promise<AudioBuffer> {
    const response = await audioLabFetch(`source-proxy?source_url=${encodeURIComponent(url)}`, { signal });
    if (!response.ok) throw new Error('proxy failed');
    const bytes = await response.arrayBuffer();
    signal.throwIfAborted();
    return session.audioContext().decodeAudioData(bytes);
  }

  /** One stem at a time: decoding a song takes about a hundred megabytes. */
  async function loadAudio(tracks: StemTrack[]): Promise<void> {
    running?.abort();
    running = new AbortController();
    const { signal } = running;
    for (const { id, sourceUrl } of tracks) {
      const buffer = await loadStemBuffer(sourceUrl, signal).catch(() => null);
      if (signal.aborted) return;
      const audio: TrackAudio = {
        buffer,
        peaks: buffer && computePeaks(buffer),
        loading: false,
        error: !buffer,
      };
      edits.updateTrack(id, audio, { undo: false });
    }
    set({ loadingSource: false });
  }

  const restoring = loadAudio(get().tracks);

  /** Also called when the device is online again. */
  const retryFailed = () => {
    const failed = get().tracks.filter(({ error }) => error);
    for (const { id } of failed) edits.updateTrack(id, { loading: true, error: false }, { undo: false });
    if (failed.length > 0 && !get().loadingSource) void loadAudio(failed);
  };
  const stopWaking = onWake(['online'], retryFailed);
  session.signal.addEventListener('abort', stopWaking);

  return {
    retryFailed,
    /** Settles when the tracks of the last visit have their audio. */
    restoring,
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
      return loadAudio(tracks);
    },
  };
}

export type StemLoader = ReturnType<typeof createStemLoader>;
