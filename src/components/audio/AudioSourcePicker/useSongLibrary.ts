import { useCallback, useEffect, useState } from 'react';
import { latestOnly } from '@/lib/async/latestOnly';
import { useLatest } from '@/lib/react/useLatest';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { asList } from '@/lib/values';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { audioToolFailure, authorizedApiFetch, readApiBody } from '@/services/music/audioTools';
import { type LibrarySong, librarySong } from './source';

const PAGE_SIZE = 24;

interface Library {
  songs: LibrarySong[];
  page: number;
  hasMore: boolean;
  /** The page that is loading; 0 when none is. */
  loadingPage: number;
  failure: string;
}

const unread: Library = { songs: [], page: 0, hasMore: true, loadingPage: 1, failure: '' };

async function readPage(page: number, failedText: string) {
  const response = await authorizedApiFetch(`/api/role/music/list?page=${page}&page_size=${PAGE_SIZE}`);
  const body = await readApiBody(response);
  if (!response.ok) throw new Error(friendlyErrorMessage(body.detail, failedText));
  const items = asList(body.items);
  const hasMore = typeof body.has_more === 'boolean' ? body.has_more : items.length === PAGE_SIZE;
  return { songs: items.map(librarySong), hasMore };
}

/** The user's own songs, page by page. */
export function useSongLibrary(failedText: string, onFailure: (message: string) => void) {
  const [library, setLibrary] = useState(unread);
  const [rounds] = useState(latestOnly);
  const latest = useLatest({ failedText, onFailure });

  const loadAfter = useCallback(
    async (before: Library) => {
      const page = before.page + 1;
      const isCurrent = rounds.begin();
      setLibrary({ ...before, loadingPage: page });
      try {
        const next = await readPage(page, latest.current.failedText);
        if (!isCurrent()) return;
        const known = new Set(before.songs.map(({ id }) => id));
        const songs = [...before.songs, ...next.songs.filter(({ id }) => !known.has(id))];
        setLibrary({ songs, page, hasMore: next.hasMore, loadingPage: 0, failure: '' });
      } catch (error) {
        if (!isCurrent()) return;
        const failure = audioToolFailure(error, latest.current.failedText);
        // Otherwise the list would request the next page at once, and fail again without end.
        setLibrary({ ...before, hasMore: false, loadingPage: 0, failure });
        latest.current.onFailure(failure);
      }
    },
    [rounds, latest],
  );

  useEffect(() => {
    void loadAfter(unread);
    return () => rounds.end();
  }, [loadAfter, rounds]);

  const retry = () => loadAfter({ ...library, hasMore: true, failure: '' });
  useRetryOnWake(library.failure !== '', retry);

  return {
    ...library,
    retry,
    loadMore: () => {
      if (library.hasMore && !library.loadingPage) void loadAfter(library);
    },
  };
}
