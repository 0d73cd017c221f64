import { useCallback, useRef, useState } from 'react';
import { latestOnly } from '../../lib/latestOnly';
import { asList } from '../../lib/values';
import { authorizedApiFetch, readApiBody } from '../../services/audioTools';
import { friendlyErrorMessage } from '../../services/membership';
import { type LibrarySong, librarySong } from './source';

const PAGE_SIZE = 24;

interface Library {
  songs: LibrarySong[];
  page: number;
  hasMore: boolean;
  /** The page that is on its way; 0 when none is. */
  loadingPage: number;
}

const empty: Library = { songs: [], page: 0, hasMore: true, loadingPage: 0 };

async function readPage(page: number, failedText: string) {
  const response = await authorizedApiFetch(`/api/role/music/list?page=${page}&page_size=${PAGE_SIZE}`);
  const body = await readApiBody(response);
  if (!response.ok) throw new Error(friendlyErrorMessage(body.detail, failedText));
  const items = asList(body.items);
  const hasMore = typeof body.has_more === 'boolean' ? body.has_more : items.length === PAGE_SIZE;
  return { songs: items.map(librarySong), hasMore };
}

/** The user's own songs, page by page; `reload` starts again at the first. */
export function useSongLibrary(failedText: string, onError: (error: unknown) => void) {
  const [library, setLibrary] = useState(empty);
  const rounds = useRef(latestOnly());

  const load = useCallback(
    async (before: Library) => {
      const page = before.page + 1;
      const isCurrent = rounds.current.begin();
      setLibrary({ ...before, loadingPage: page });
      try {
        const next = await readPage(page, failedText);
        if (!isCurrent()) return;
        const known = new Set(before.songs.map(({ id }) => id));
        const songs = [...before.songs, ...next.songs.filter(({ id }) => !known.has(id))];
        setLibrary({ songs, page, hasMore: next.hasMore, loadingPage: 0 });
      } catch (error) {
        if (!isCurrent()) return;
        setLibrary({ ...before, hasMore: false, loadingPage: 0 });
        onError(error);
      }
    },
    [failedText, onError],
  );

  return {
    ...library,
    reload: () => void load(empty),
    loadMore: () => {
      if (library.hasMore && !library.loadingPage) void load(library);
    },
  };
}
