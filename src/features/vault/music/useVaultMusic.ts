/*
 * Loads the vault's songs and keeps the shown list in step with what happens to them. Saving and
 * deleting first wait for the server and then edit the list, so a failure leaves it as it was.
 * Renames and new covers arrive as song changes, which may come from any screen. The ids of
 * running requests are kept beside the list, so that each card can show its own progress.
 */
import { useEffect, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import type { JsonRecord } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import { failureOf } from '@/services/api/failures';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { renameMusic } from '@/services/music/musicLibrary';
import { announceSongChange, onSongChange, type SongChange } from '@/services/music/songChanges';
import { isStemGroupItem, type MusicVaultItem, stemsOf } from '@/services/vault/model/musicItem';
import { deleteVaultMusic, listVaultMusic, saveVaultMusic } from '@/services/vault/musicVault';
import {
  asPublished,
  asSaved,
  dropRedundantStemGroups,
  type PublishedWork,
  withMetadata,
  withoutMusicItem,
} from '../model/musicList';
import { useOpeningLoad } from '../overlay/useOpeningLoad';

/**
 * One shared array, so that `items` keeps its identity while there is no data. A new `[]` at each
 * render would make MusicSection filter again each time.
 */
const NO_ITEMS: MusicVaultItem[] = [];

const loadVaultMusic = async (signal: AbortSignal) => dropRedundantStemGroups(await listVaultMusic(signal));

interface VaultMusicOptions {
  isOpen: boolean;
  onDeleteMusic?: (id: string) => void;
  onMusicUpdated?: (item: MusicVaultItem) => void;
  showToast: (text: string) => void;
}

export type VaultMusic = ReturnType<typeof useVaultMusic>;
export type MusicActions = VaultMusic['actions'];

/**
 * The vault's music list, reloaded at every opening, and the functions that change it. `actions`
 * keeps its identity.
 */
export function useVaultMusic({ isOpen, ...listeners }: VaultMusicOptions) {
  const { t } = useTranslation('memo');
  const list = useOpeningLoad(isOpen, loadVaultMusic);
  const items = list.data ?? NO_ITEMS;
  const [savingIds, setSavingIds] = useState<string[]>([]);
  const [deletingIds, setDeletingIds] = useState<string[]>([]);
  const [deleteError, setDeleteError] = useState('');
  const visit = useLatestOnly();
  // The actions are created once but run much later. Through this they reach the current list,
  // listeners and language, even after an `await`.
  const latest = useLatest({ items, setItems: list.setData, t, ...listeners });

  const actions = useMemo(() => {
    // Ignores an id that isn't in the vault, which is normal for changes from other screens.
    // `update` runs once for the list and once for the listener, so it must return a new item and
    // have no side effects. The list is edited from its newest state, so changes that overlap
    // don't undo each other.
    function change(id: string, update: (item: MusicVaultItem) => MusicVaultItem): void {
      const { items, setItems, onMusicUpdated } = latest.current;
      const found = items.find((item) => item.id === id);
      if (!found) return;
      setItems((all) => all?.map((item) => (item.id === id ? update(item) : item)));
      onMusicUpdated?.(update(found));
    }

    return {
      async saveMusicItem(id: string) {
        // Taken before the request and asked after it, because the vault may have been closed in
        // between. The message then needs another place to appear.
        const isOpen = visit.watch();
        // A list instead of one id, because several songs can be saved at the same time.
        setSavingIds((ids) => [...ids, id]);
        try {
          const audioUrl = await saveVaultMusic(id);
          change(id, (item) => asSaved(item, audioUrl));
        } catch (error) {
          const { showToast, t } = latest.current;
          const tell = isOpen() ? showToast : showPassingTip;
          tell(friendlyErrorMessage(error, errorText(error, t('vault.song.save_failed'))));
        }
        // Reached after a failure too, since the error has been handled above. Otherwise the card
        // would stay in its saving state.
        setSavingIds((ids) => ids.filter((other) => other !== id));
      },

      async deleteMusicItem(item: MusicVaultItem) {
        const { id, metadata } = item;
        const isOpen = visit.watch();
        setDeletingIds((ids) => [...ids, id]);
        // Removes the message of an earlier failure before the new attempt.
        setDeleteError('');
        try {
          await deleteVaultMusic(id);
          // For a group, this also removes its stems that have entries of their own, but not a mix
          // made from them.
          latest.current.setItems((all) => all && withoutMusicItem(all, id));
          latest.current.onDeleteMusic?.(id);
          // A published song lives on in the library, and can still be played from there.
          const deletedIds = metadata.library_id ? [] : [id, ...stemsOf(item).map((stem) => stem.item_id)];
          // A group is announced under its own id and the ids of its stems, because the stems are
          // played under their own ids.
          for (const deletedId of deletedIds) announceSongChange({ id: deletedId, isDeleted: true });
        } catch (error) {
          // A user who is signed out is told to log in, whatever the item is. Other failures have
          // one text for a group and one for a song.
          const failure = isStemGroupItem(metadata) ? 'failed' : 'music_failed';
          const text = latest.current.t(
            `vault.stem_delete.${failureOf(error).kind === 'signedOut' ? 'login_required' : failure}`,
          );
          if (isOpen()) setDeleteError(text);
          else showPassingTip(text);
        }
        setDeletingIds((ids) => ids.filter((other) => other !== id));
      },

      // Doesn't edit the list, whose titles change through `applyChange`. An error isn't caught
      // here, so it reaches the caller.
      async renameMusicItem(id: string, title: string) {
        await renameMusic(id, title);
      },

      /** A song can be renamed or get a cover on other screens, too. */
      applyChange({ id, title, coverImage }: SongChange) {
        // The old thumbnail is cleared along with the cover, or it would still show the previous
        // picture. An empty title keeps the current one.
        change(id, (item) => ({
          ...(coverImage ? withMetadata(item, { cover_image: coverImage, cover_thumbnail: null }) : item),
          title: title || item.title,
        }));
      },

      applyPublishedMusic(work: PublishedWork, result: JsonRecord) {
        // Works of other types are ignored, and so is a song without an id, because no item could
        // be found for it.
        if (work.type === 'music' && work.id) change(work.id, (item) => asPublished(item, work, result));
      },

      clearDeleteError: () => setDeleteError(''),
    };
  }, [latest, visit]);

  // The effect returns the result of `onSongChange`, which React calls as the cleanup. As
  // `actions` is stable, the subscription isn't renewed at every render.
  useEffect(() => onSongChange(actions.applyChange), [actions]);

  return { items, list, savingIds, deletingIds, deleteError, actions };
}
