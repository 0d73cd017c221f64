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
  /** The last request has failed. */
  failed: boolean;
}

export interface ImageListsState {
  generated: PagedList<GeneratedImage>;
  uploaded: PagedList<VaultImageAsset>;
  /** The first pages have loaded or failed. */
  loaded: boolean;
}

/** The images of one source, loaded page by page, with one request at a time. */
function pagedSource<Row extends { id: string }>(
  name: ImageSource,
  fetchPage: (page: number) => Promise<ImagePage<Row>>,
  publish: (list: PagedList<Row>) => void,
) {
  let list: PagedList<Row> = { rows: [], hasMore: false, loadingMore: false, failed: false };
  let running: Promise<void> | null = null;
  let refreshing: Promise<void> | null = null;
  const removed = new Set<string>();
  /** The last page that was read. The server may use another page size than the requested one. */
  let read = { page: 0, pageSize: IMAGE_PAGE_SIZE, removedCount: 0 };

  const change = (changes: Partial<PagedList<Row>>) => {
    list = { ...list, ...changes };
    publish(list);
  };

  /**
   * Deleted images move the following ones to earlier pages, so the next request steps back accordingly. New
   * images move them to later pages, so a page may contain only known images: then the next one is read, too.
   */
  async function fetchNext(): Promise<void> {
    const held = new Set(list.rows.map((row) => row.id));
    const isNew = (row: Row) => !held.has(row.id) && !removed.has(row.id);
    const removedBefore = removed.size;
    const pagesBack = Math.ceil((removedBefore - read.removedCount) / read.pageSize);
    let number = Math.max(1, read.page + 1 - pagesBack);
    let page = await fetchPage(number);
    if (page.hasMore && !page.rows.some(isNew)) page = await fetchPage(++number);
    read = { page: number, pageSize: page.rows.length || IMAGE_PAGE_SIZE, removedCount: removedBefore };
    const added = page.rows.filter(isNew);
    change({ rows: [...list.rows, ...added], hasMore: page.hasMore && added.length > 0 });
  }

  /** Reads all loaded pages again. */
  async function fetchAgain(): Promise<void> {
    const { rows: shown } = list;
    const removedCount = removed.size;
    const rows = new Map<string, Row>();
    let number = 0;
    let hasMore = true;
    while (hasMore && number < read.page) {
      const page = await fetchPage(++number);
      for (const row of page.rows) if (!removed.has(row.id)) rows.set(row.id, row);
      hasMore = page.hasMore;
    }
    // An image was saved or deleted meanwhile, and the answers may be older.
    if (list.rows !== shown) return fetchAgain();
    read = { ...read, page: number, removedCount };
    change({ rows: [...rows.values()], hasMore });
  }

  function load(isMore: boolean): Promise<void> {
    running ??= (async () => {
      if (isMore) change({ loadingMore: true });
      await refreshing;
      try {
        await fetchNext();
        change({ failed: false });
      } catch (error) {
        change({ failed: true });
        console.warn(`[ImageGallery] fetch ${name} failed:`, error);
      }
      running = null;
      if (isMore) change({ loadingMore: false });
    })();
    return running;
  }

  return {
    load,
    /** Does nothing once the first page has loaded. */
    loadFirst: () => (read.page === 0 ? load(false) : undefined),
    retry: () => (list.failed ? load(read.page > 0) : undefined),
    refresh() {
      if (read.page === 0 || running) return;
      refreshing ??= fetchAgain()
        .catch((error) => console.warn(`[ImageGallery] refresh ${name} failed:`, error))
        .finally(() => {
          refreshing = null;
        });
      return refreshing;
    },
    replace(id: string, row: (before: Row) => Row) {
      change({ rows: list.rows.map((before) => (before.id === id ? row(before) : before)) });
    },
    remove(id: string) {
      removed.add(id);
      change({ rows: list.rows.filter((row) => row.id !== id) });
    },
  };
}

/** The images of one scope. Each scope has its own lists, so that late answers can't mix. */
export function createImageLists(scope: ImageScope) {
  const empty = { rows: [], hasMore: false, loadingMore: false, failed: false };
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

    /** Loads the first pages, unless they have been read already. */
    async load(): Promise<void> {
      await Promise.all([sources.generated.loadFirst(), scope !== 'mv' && sources.uploaded.loadFirst()]);
      if (!state.loaded) change({ loaded: true });
    },

    retry: () => Promise.all([sources.generated.retry(), sources.uploaded.retry()]),

    /** For images that another device has added, saved or deleted. */
    refresh: () => Promise.all([sources.generated.refresh(), sources.uploaded.refresh()]),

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
