import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useObjectUrl } from '@/lib/react/useObjectUrl';
import { normalizeStorageUrl } from '@/services/api/storageUrls';

const PUBLIC_GIF = /\/storage\/v1\/object\/public\/[^?]+\.gif(?:\?|$)/i;
const MAX_PIXELS = 4_000_000;
const HEADER_BYTES = 10;

/** Null if the image is none that a phone draws at once, whatever its name says. */
async function readSmallGif(url: string, signal: AbortSignal): Promise<Blob | null> {
  const blob = await (await fetch(url, { signal })).blob();
  if (blob.size < HEADER_BYTES) return null;
  const header = await blob.slice(0, HEADER_BYTES).arrayBuffer();
  const view = new DataView(header);
  const isGif = new TextDecoder().decode(header).startsWith('GIF8');
  return isGif && view.getUint16(6, true) * view.getUint16(8, true) <= MAX_PIXELS ? blob : null;
}

/**
 * The original of a GIF in the public storage, as soon as it is there; otherwise empty. The storage's resizer, which
 * other images come from, keeps only its first frame.
 */
export function useSmallGif(src = ''): string {
  const url = PUBLIC_GIF.test(src) ? normalizeStorageUrl(src) : null;
  const { data } = useLatestLoad(url, (signal) => readSmallGif(url!, signal));
  return useObjectUrl(data ?? null);
}
