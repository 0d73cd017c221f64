import { computeWaveformPeaks, type PeakOptions, type WaveformPeaks } from '@/lib/media/waveformPeaks';

export interface WaveformSource extends WaveformPeaks {
  /** Lives as long as its cache entry, not as long as the component that asked for it. */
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
 * Returns a loader of an audio file's peaks and a local URL of its bytes, which keeps the most recently used
 * ones. It rejects when `signal` ends the wait; an empty error message stands for "could not be loaded".
 * The security policy forbids fetching an object URL, so its `file` is passed along with it.
 */
export function createWaveformLoader(
  peakOptions: PeakOptions,
  request: (path: string, init: RequestInit) => Promise<Response>,
) {
  // In order of use, the oldest first.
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
