import { listenerList } from '@/lib/async/listeners';
import {
  type GeneratedImage,
  IMAGE_PAGE_SIZE,
  type ImagePage,
  type ImageScope,
  type ImageSource,
  listGeneratedImages,
  listUploadedImages,
} from '@/services/vault/roleImages';
import type { VaultImageAsset } from '@/services/vault/vaultImages';

export interface PagedList<Row> {
  rows: Row[];
  hasMore: boolean;
  loadingMore: boolean;
}

export interface ImageListsState {
  generated: PagedList<GeneratedImage>;
  uploaded: PagedList<VaultImageAsset>;
  /** The first pages have come, or failed. */
  loaded: boolean;
}

/** One source, page by page, with at most one request at a time. */
function pagedSource<Row extends { id: string }>(
  name: ImageSource,
  fetchPage: (page: number) => Promise<ImagePage<Row>>,
  publish: (list: PagedList<Row>) => void,
) {
  let list: PagedList<Row> = { rows: [], hasMore: false, loadingMore: false };
  let running: Promise<void> | null = null;
  const removed = new Set<string>();

  const change = (changes: Partial<PagedList<Row>>) => {
    list = { ...list, ...changes };
    publish(list);
  };

  /**
   * Deleted pictures move the server's pages up, so the next page follows from what is still held. New ones
   * move them down, and then a page may hold nothing but what is known: the one after it is asked too.
   */
  async function fetchNext(): Promise<void> {
    const held = new Set(list.rows.map((row) => row.id));
    const isNew = (row: Row) => !held.has(row.id) && !removed.has(row.id);
    const next = Math.floor(list.rows.length / IMAGE_PAGE_SIZE) + 1;
    let page = await fetchPage(next);
    if (page.hasMore && !page.rows.some(isNew)) page = await fetchPage(next + 1);
    const news = page.rows.filter(isNew);
    change({ rows: [...list.rows, ...news], hasMore: page.hasMore && news.length > 0 });
  }

  function load(isMore: boolean): Promise<void> {
    running ??= (async () => {
      if (isMore) change({ loadingMore: true });
      try {
        await fetchNext();
      } catch (error) {
        console.warn(`[ImageGallery] fetch ${name} failed:`, error);
      }
      running = null;
      if (isMore) change({ loadingMore: false });
    })();
    return running;
  }

  return {
    load,
    replace(id: string, row: (before: Row) => Row) {
      change({ rows: list.rows.map((before) => (before.id === id ? row(before) : before)) });
    },
    remove(id: string) {
      removed.add(id);
      change({ rows: list.rows.filter((row) => row.id !== id) });
    },
  };
}

/** The pictures of one scope. Another scope gets lists of its own, so late answers never mix. */
export function createImageLists(scope: ImageScope) {
  const empty = { rows: [], hasMore: false, loadingMore: false };
  let state: ImageListsState = { generated: empty, uploaded: empty, loaded: false };
  const { subscribe, notify } = listenerList();
  const change = (changes: Partial<ImageListsState>) => {
    state = { ...state, ...changes };
    notify();
  };

  const sources = {
    generated: pagedSource(
      'generated',
      (page) => listGeneratedImages(scope, page),
      (generated) => change({ generated }),
    ),
    uploaded: pagedSource('uploaded', listUploadedImages, (uploaded) => change({ uploaded })),
  };

  return {
    subscribe,
    state: () => state,

    /** The first pages. A failed one isn't tried again: the list of the other source still shows. */
    async load(): Promise<void> {
      if (state.loaded) return;
      await Promise.all([sources.generated.load(false), scope !== 'mv' && sources.uploaded.load(false)]);
      if (!state.loaded) change({ loaded: true });
    },

    loadMore: (source: ImageSource) => void sources[source].load(true),

    markSaved(id: string, imageUrl: string) {
      sources.generated.replace(id, (image) => ({
        ...image,
        image_url: imageUrl || image.image_url,
        metadata: { ...image.metadata, status: 'saved' },
      }));
    },

    remove: (source: ImageSource, id: string) => sources[source].remove(id),
  };
}

export type ImageLists = ReturnType<typeof createImageLists>;
