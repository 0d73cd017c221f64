import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { asText } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import { ApiError } from '@/services/api/replies';
import { friendlyErrorMessage } from '@/services/membership/errors';
import type { SongChange } from '@/services/music/songChanges';
import { listVaultMusic, publishVaultMusic, saveVaultMusic } from '@/services/vault/musicVault';
import { invalidateProfileWorks } from '@/services/works/profileWorks';
import { i18next } from '@/texts/setup';
import { type MusicResult, mergeMusicResults, musicResultFromVaultItem, musicResultKey } from '../run/result';
import type { PageContext } from './state';
import { removeCurrent, storeCurrent } from './storedResults';

const HTTP_GONE = 410;

const isExpiry = (error: unknown): boolean =>
  error instanceof ApiError && (error.status === HTTP_GONE || asText(error.body.detail).includes('过期'));

export type Results = ReturnType<typeof createResults>;

/** The current and the previous results. A song appears once, whichever path finds it first. */
export function createResults({ get, set, storage }: PageContext, restored: readonly MusicResult[]) {
  const knownKeys = new Set(restored.map(musicResultKey));

  function claim(result: MusicResult): boolean {
    const key = musicResultKey(result);
    if (!key || knownKeys.has(key)) return false;
    knownKeys.add(key);
    return true;
  }

  function shown(): MusicResult[] {
    const { previous, current } = get();
    return current ? [...previous, current] : previous;
  }

  function setPrevious(previous: MusicResult[]): void {
    set({ previous });
    storage.write({ vm_prev_results: previous });
  }

  function adoptMusicResult(current: MusicResult): void {
    set({ current, hasResult: true });
    storeCurrent(storage, current);
  }

  /** Moves the current result to the previous ones. */
  function retireCurrent(fallbackLyrics = ''): void {
    const { current, previous } = get();
    if (current) {
      const lyrics = current.lyrics ?? (current.params.isInstrumental ? null : fallbackLyrics || null);
      setPrevious(mergeMusicResults(previous, [{ ...current, lyrics }]));
    }
    set({ current: null });
    removeCurrent(storage);
  }

  function adoptIfNew(result: MusicResult): boolean {
    if (!claim(result)) return false;
    retireCurrent();
    adoptMusicResult(result);
    return true;
  }

  function addIfNew(results: readonly MusicResult[]): void {
    setPrevious(mergeMusicResults(get().previous, results.filter(claim)));
  }

  /** Updates a song in whichever list it is now: it may have become a previous result during a request. */
  function update(vaultItemId: string, patch: Partial<MusicResult>): void {
    const { current, previous } = get();
    if (current?.vaultItemId === vaultItemId) adoptMusicResult({ ...current, ...patch });
    else
      setPrevious(previous.map((song) => (song.vaultItemId === vaultItemId ? { ...song, ...patch } : song)));
  }

  /** Updates the shown songs from the vault, and says if it has deleted any that weren't saved. */
  async function refresh(): Promise<void> {
    const before = shown();
    if (before.length === 0) return;
    const items = await listVaultMusic().catch(() => null);
    if (!items) return;
    let hasExpired = false;
    for (const song of before) {
      // A song that has changed here during the request is newer than the list.
      if (!shown().includes(song)) continue;
      const { vaultItemId } = song;
      const item = items.find(({ id }) => id === vaultItemId);
      if (item) {
        const { expiresAt, saved, published, coverImage, libraryId, audioUrl, songTitle, lyrics, params } =
          musicResultFromVaultItem(item, '', song);
        const state = { expiresAt, saved, published, coverImage, libraryId };
        update(vaultItemId, { ...state, audioUrl, songTitle, lyrics, params });
      } else if (vaultItemId) {
        remove(vaultItemId);
        // One that is missing earlier was deleted by the user.
        hasExpired ||= !song.saved && Date.now() >= (song.expiresAt ?? 0);
      }
    }
    if (hasExpired) set({ error: i18next.t('gen_expired', { ns: 'music' }) });
  }

  function remove(vaultItemId: string): void {
    const { current, previous } = get();
    if (current?.vaultItemId === vaultItemId) {
      set({ current: null });
      removeCurrent(storage);
    } else setPrevious(previous.filter((song) => song.vaultItemId !== vaultItemId));
  }

  async function saveMusicResult(id: string): Promise<void> {
    const song = shown().find(({ vaultItemId }) => vaultItemId === id);
    if (!id || !song || song.saved || get().savingIds.includes(id)) return;
    set(({ savingIds }) => ({ savingIds: [...savingIds, id] }));
    try {
      update(id, { audioUrl: (await saveVaultMusic(id)) || song.audioUrl, saved: true });
    } catch (error) {
      if (isExpiry(error) && get().current?.vaultItemId === id) storage.write({ vm_save_status: 'expired' });
      const fallback = i18next.t('vault.song.save_failed', { ns: 'memo' });
      // The song's sheet covers the page's own messages.
      showPassingTip(friendlyErrorMessage(error, errorText(error, fallback)));
    } finally {
      set(({ savingIds }) => ({ savingIds: savingIds.filter((other) => other !== id) }));
    }
  }

  /** Rejects with a message for the user. */
  async function publishMusicResult(description: string): Promise<void> {
    const { current: song, publishing } = get();
    if (!song?.vaultItemId || publishing) return;
    set({ publishing: true });
    try {
      const { audioUrl, libraryId } = await publishVaultMusic(song.vaultItemId, description);
      invalidateProfileWorks();
      update(song.vaultItemId, {
        audioUrl: audioUrl || song.audioUrl,
        libraryId: libraryId || song.libraryId,
        saved: true,
        published: true,
      });
    } catch (error) {
      // It may have been published although the answer was lost.
      await refresh();
      if (shown().some(({ vaultItemId, published }) => vaultItemId === song.vaultItemId && published)) return;
      throw new Error(friendlyErrorMessage(error, '发布失败，请重试'));
    } finally {
      set({ publishing: false });
    }
  }

  return {
    retireCurrent,
    adoptIfNew,
    addIfNew,
    refresh,
    applyChange({ id, title, coverImage, isDeleted }: SongChange): void {
      if (isDeleted) remove(id);
      if (title) update(id, { songTitle: title });
      if (coverImage) update(id, { coverImage });
    },
    vaultIds: () =>
      shown()
        .map(({ vaultItemId }) => vaultItemId)
        .filter(Boolean),
    actions: {
      refreshResults: refresh,
      saveMusicResult,
      publishMusicResult,
    },
  };
}
