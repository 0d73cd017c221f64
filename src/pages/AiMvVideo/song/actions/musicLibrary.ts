/*
 * Loads the user's music list page by page into the workspace and turns a picked record into the
 * project's song. Opening empties the list and requests page 1; loading more requests the page
 * after the last one that arrived. Both go through one loader, which appends to `libraryItems` and
 * keeps the paging state that decides whether another page may be requested.
 */
import { vaultSongTitle } from '@/features/mv/vaultSongs';
import { asRecord, type JsonRecord } from '@/lib/values';
import { recordList, toText } from '@/services/mv/model/fields';
import { musicItemAudioUrl } from '@/services/mv/model/song/song';
import { extractLyrics } from '@/services/mv/model/song/timedLyrics';
import { mvRequest } from '@/services/mv/mvRequest';
import { scopedRequest } from '../../store/scopedRequest';
import { failureText, mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { chooseSong } from './chooseSong';

/**
 * This is also the measure of a full page: when a reply has no boolean `has_more`, 24 records mean
 * that more may follow and 23 mean the end.
 */
const PAGE_SIZE = 24;

async function loadMusicLibrary(workspace: Workspace, page: number): Promise<void> {
  workspace.set({ libraryLoading: page === 1, libraryLoadingMore: page > 1, songError: '' });
  await scopedRequest(workspace, {
    token: workspace.tokens.libraryRequest.begin(),
    send: () => mvRequest(`/api/role/music/list?page=${page}&page_size=${PAGE_SIZE}`, {}, { ok: 'ignored' }),
    onSuccess(reply) {
      const items = recordList(reply.items);
      // Read when the reply arrives, so that new records are compared with the list as it is then.
      // A record whose id is already held is skipped, which happens when songs move between pages.
      const held = workspace.get().libraryItems;
      workspace.set({
        libraryItems: [...held, ...items.filter((item) => !held.some(({ id }) => id === item.id))],
        libraryPage: page,
        libraryHasMore: typeof reply.has_more === 'boolean' ? reply.has_more : items.length === PAGE_SIZE,
      });
    },
    // With `libraryHasMore`, the list would request the page again at once, in an endless loop.
    onFailure: (error) =>
      workspace.set({ libraryHasMore: false, songError: failureText(error, 'err_library_load_failed') }),
    onSettled: () => workspace.set({ libraryLoading: false, libraryLoadingMore: false }),
  });
}

export async function openMusicLibrary(workspace: Workspace): Promise<void> {
  // Pages are appended, so the old list must be emptied before page 1 arrives.
  workspace.set({ libraryOpen: true, libraryItems: [], libraryPage: 0, libraryHasMore: true });
  await loadMusicLibrary(workspace, 1);
}

export async function loadMoreMusicLibrary(workspace: Workspace): Promise<void> {
  const { libraryHasMore, libraryLoading, libraryLoadingMore, libraryPage } = workspace.get();
  // The loading flags keep a second call from requesting the same page twice, since `libraryPage`
  // only advances on success.
  if (libraryHasMore && !libraryLoading && !libraryLoadingMore)
    await loadMusicLibrary(workspace, libraryPage + 1);
}

export function chooseVaultSong(workspace: Workspace, item: JsonRecord): void {
  const metadata = asRecord(item.metadata);
  const audioUrl = musicItemAudioUrl(metadata);
  // Without a playable address the library stays open and shows the error, and the current song is
  // kept.
  if (!audioUrl) {
    workspace.set({ songError: mvText('err_no_analyzable_audio') });
    return;
  }
  chooseSong(
    workspace,
    {
      id: toText(item.id),
      title: vaultSongTitle(item),
      sourceLabelKey: 'source_music_vault',
      audioUrl,
      metadata,
    },
    workspace.get().musicMode === 'vocal' ? extractLyrics(metadata) : '',
  );
  workspace.set({ libraryOpen: false });
}
