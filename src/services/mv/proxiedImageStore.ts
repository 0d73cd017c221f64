import { createStore } from 'zustand/vanilla';
import { withTimeout } from '@/lib/async/timeLimit';
import { objectUrlOwner } from '@/lib/media/objectUrls';
import { type MvImageItem, type MvImageSource, mvImageSource } from './mvImageSources';
import { fetchMvImageBlob, loadCachedMvImage, type MvImageVariant } from './mvImages';

const PROXY_TIMEOUT_MS = 30_000;
/** Not retryable, so the loader makes no further attempt. */
const CLIENT_CLOSED_STATUS = 499;

export type MvImageFetch = (
  path: string,
  request: { cache: RequestCache; signal: AbortSignal },
) => Promise<Response>;

export interface ProxiedImageOptions {
  fetchImage: MvImageFetch;
  retryDelays: readonly number[];
  variant: MvImageVariant;
}

/** By item id. An item that is pending or still loading is in neither record. */
export interface ProxiedImages {
  displayUrls: Record<string, string>;
  failedIds: Record<string, true>;
}

interface Entry {
  source: MvImageSource;
  options: ProxiedImageOptions;
  cancellation: AbortController;
  /** Undefined while loading, null after a failure. */
  url?: string | null;
  /** The URL of the item's former image, which stays until this one has loaded or failed. */
  formerUrl?: string;
}

async function requestImage({ source, options, cancellation }: Entry): Promise<Response> {
  if (cancellation.signal.aborted) return new Response(null, { status: CLIENT_CLOSED_STATUS });
  return withTimeout(PROXY_TIMEOUT_MS, cancellation.signal, (signal) =>
    options.fetchImage(source.proxyPath, { cache: 'default', signal }),
  );
}

/** Returns a thumbnail as a URL that belongs to the image cache, and an original as a blob. */
async function loadImage(entry: Entry): Promise<string | Blob | null> {
  const { cacheKey, legacyEntries } = entry.source;
  const { retryDelays, variant } = entry.options;
  let hasRequested = false;
  const request = () => {
    hasRequested = true;
    return requestImage(entry);
  };
  const load = () =>
    variant === 'original'
      ? fetchMvImageBlob(cacheKey, request, retryDelays)
      : loadCachedMvImage(cacheKey, request, { retryDelays, legacyEntries });

  const image = await load();
  // The loader shares running loads. If this call joined another entry's load, that may have been cancelled,
  // so it is repeated.
  return image || hasRequested || entry.cancellation.signal.aborted ? image : load();
}

/** The images of one list. Polling the list restarts no load whose source has stayed the same. */
export function createProxiedImageStore() {
  const state = createStore<ProxiedImages>(() => ({ displayUrls: {}, failedIds: {} }));
  const entries = new Map<string, Entry>();
  const ownedUrls = objectUrlOwner();

  function publish(): void {
    const images: ProxiedImages = { displayUrls: {}, failedIds: {} };
    for (const [id, { url, formerUrl }] of entries) {
      const shown = url === undefined ? formerUrl : url;
      if (shown) images.displayUrls[id] = shown;
      if (url === null) images.failedIds[id] = true;
    }
    state.setState(images);
  }

  async function start(
    id: string,
    source: MvImageSource,
    options: ProxiedImageOptions,
    formerUrl?: string,
  ): Promise<void> {
    const entry: Entry = { source, options, cancellation: new AbortController(), formerUrl };
    entries.set(id, entry);
    const image = await loadImage(entry).catch(() => null);
    if (entry.cancellation.signal.aborted) return;
    entry.url = image instanceof Blob ? ownedUrls.create(image) : image;
    publish();
    if (formerUrl) ownedUrls.revoke(formerUrl);
  }

  /** Loads another image for an item, whose current one stays until then. */
  function replace(id: string, entry: Entry, source: MvImageSource, options: ProxiedImageOptions): void {
    entry.cancellation.abort();
    void start(id, source, options, entry.url ?? entry.formerUrl);
    if (entry.url === null) publish();
  }

  function forget(id: string): void {
    const entry = entries.get(id);
    if (!entry) return;
    entries.delete(id);
    entry.cancellation.abort();
    for (const url of [entry.url, entry.formerUrl]) if (url) ownedUrls.revoke(url);
    if (entry.url !== undefined || entry.formerUrl) publish();
  }

  return {
    state,
    show(items: readonly MvImageItem[], options: ProxiedImageOptions): void {
      const sources = new Map(items.map((item) => [item.id, mvImageSource(item, options.variant)]));
      for (const id of entries.keys()) {
        if (!sources.has(id)) forget(id);
      }
      for (const [id, source] of sources) {
        // An item whose image is being generated again keeps the former one until the new one exists.
        if (!source) continue;
        const entry = entries.get(id);
        if (entry?.source.cacheKey === source.cacheKey) {
          // Later attempts use the freshly signed URL.
          Object.assign(entry, { source, options });
        } else if (entry) {
          replace(id, entry, source, options);
        } else {
          void start(id, source, options);
        }
      }
    },
    retry(id: string): void {
      const entry = entries.get(id);
      if (entry?.url !== null) return;
      forget(id);
      void start(id, entry.source, entry.options);
    },
    clear(): void {
      for (const id of entries.keys()) forget(id);
    },
  };
}
