import { computeWaveformPeaks, type WaveformPeaks } from '@/lib/media/waveformPeaks';
import { authorizedApiFetch } from '@/services/music/audioTools';

export interface WaveformSource extends WaveformPeaks {
  objectUrl: string;
  usedAt: number;
}

const MAX_SOURCES = 4;
const PEAKS = { percentile: 0.99, contrast: 1.4, peakWeight: 0.3, outputScale: 0.88 };

/** The last audio sources shown, for every waveform of the page: one that comes back needs no request. */
const waveformSourceCache = new Map<string, WaveformSource>();

function dropOldest(except: string): void {
  const others = [...waveformSourceCache].filter(([url]) => url !== except);
  const [url, source] = others.reduce((oldest, entry) =>
    entry[1].usedAt < oldest[1].usedAt ? entry : oldest,
  );
  URL.revokeObjectURL(source.objectUrl);
  waveformSourceCache.delete(url);
}

/**
 * The audio's peaks and a local URL of its bytes. Rejects when `signal` ends the wait; an empty error message
 * stands for "could not be loaded".
 */
export async function loadWaveformSource(url: string, signal: AbortSignal): Promise<WaveformSource> {
  const known = waveformSourceCache.get(url);
  if (known) {
    known.usedAt = Date.now();
    return known;
  }
  const response = await authorizedApiFetch(
    `/api/audio-lab/source-proxy?source_url=${encodeURIComponent(url)}`,
    { signal },
  );
  const audio = await response.blob();
  if (!response.ok || audio.size === 0) throw new Error('');
  const computed = await computeWaveformPeaks(audio, PEAKS);
  if (signal.aborted) throw new DOMException('', 'AbortError');
  // Another waveform may have loaded the same audio meanwhile.
  const loaded = waveformSourceCache.get(url);
  if (loaded) return loaded;
  const source = { ...computed, objectUrl: URL.createObjectURL(audio), usedAt: Date.now() };
  waveformSourceCache.set(url, source);
  if (waveformSourceCache.size > MAX_SOURCES) dropOldest(url);
  return source;
}
