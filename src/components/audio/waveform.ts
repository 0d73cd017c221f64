import { computeWaveformPeaks, type PeakOptions, type WaveformPeaks } from '@/lib/media/waveformPeaks';

export interface WaveformSource extends WaveformPeaks {
  /** Revoked with its cache entry, and not with the component that requested it. */
  objectUrl: string;
}

/** The display options that all waveforms share. */
export const WAVEFORM_DISPLAY = {
  height: 86,
  barRadius: 1,
  barMinHeight: 1.5,
  barHeight: 1,
  cursorColor: '#fff',
  cursorWidth: 2,
  normalize: false,
  autoScroll: false,
  autoCenter: false,
  backend: 'MediaElement',
} as const;

const MAX_SOURCES = 4;

/**
 * Returns a loader of an audio file's peaks and of a local URL for its bytes. It caches the most recently
 * used files. It rejects when `signal` aborts; an empty error message means "could not be loaded". The
 * security policy forbids fetching an object URL, so its `file` is passed along with it.
 */
export function createWaveformLoader(
  peakOptions: PeakOptions,
  request: (path: string, init: RequestInit) => Promise<Response>,
) {
  // Ordered by last use, the oldest first.
  const cache = new Map<string, WaveformSource>();

  function markUsed(url: string, source: WaveformSource): WaveformSource {
    cache.delete(url);
    cache.set(url, source);
    for (const [oldUrl, old] of [...cache].slice(0, -MAX_SOURCES)) {
      URL.revokeObjectURL(old.objectUrl);
      cache.delete(oldUrl);
    }
    return source;
  }

  async function download(url: string, signal: AbortSignal): Promise<Blob> {
    const response = await request(`/api/audio-lab/source-proxy?source_url=${encodeURIComponent(url)}`, {
      cache: 'default',
      signal,
    });
    const audio = await response.blob();
    if (!response.ok || audio.size === 0) throw new Error('');
    return audio;
  }

  return async (url: string, signal: AbortSignal, file?: Blob): Promise<WaveformSource> => {
    const known = cache.get(url);
    if (known) return markUsed(url, known);

    const audio = file ?? (await download(url, signal));
    const peaks = await computeWaveformPeaks(audio, peakOptions);
    signal.throwIfAborted();
    // Another waveform may have loaded the same audio meanwhile.
    return markUsed(url, cache.get(url) ?? { ...peaks, objectUrl: URL.createObjectURL(audio) });
  };
}
