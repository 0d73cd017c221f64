import { useRef, useState } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { errorText } from '@/services/api/errorText';
import { isUndecided } from '@/services/api/failures';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';
import { createPlaylist, deletePlaylist, listMyPlaylists } from '@/services/music/playlists';
import { useKeptState } from '@/state/keptState';
import type { VaultPlaylists } from './useVaultPlaylists';

interface Attempt {
  name: string;
  /** The ids of the playlists that existed before the attempt. */
  knownIds: Set<string>;
}

/** The name of a new playlist, and its creation, after which the playlist's sheet opens. */
export function useNewPlaylist({ lists, setNaming, setSheetId }: VaultPlaylists) {
  const [name, setName, forgetName] = useKeptState('new-playlist', '');
  const [creating, setCreating] = useState(false);
  const [error, setError] = useState('');
  const dialogs = useLatestOnly();
  const unanswered = useRef<Attempt | null>(null);
  /** Not true for a user who has only left the page. */
  const isCancelled = useRef(false);

  function close(): void {
    isCancelled.current = creating;
    dialogs.end();
    setNaming(false);
    forgetName();
    setError('');
  }

  async function findCreated({ name, knownIds }: Attempt): Promise<string | undefined> {
    invalidateMusicLibraryCache();
    return (await listMyPlaylists()).find((list) => list.name === name && !knownIds.has(list.id))?.id;
  }

  async function beginAttempt(wanted: string): Promise<Attempt> {
    const known = lists.mine.data ?? (await listMyPlaylists());
    return { name: wanted, knownIds: new Set(known.map(({ id }) => id)) };
  }

  /**
   * Resolves to the playlist's id. If only the answer to an earlier attempt was lost, finds that playlist
   * instead of creating another.
   */
  async function create(wanted: string): Promise<string> {
    const earlier = unanswered.current?.name === wanted ? unanswered.current : null;
    const attempt = earlier ?? (await beginAttempt(wanted));
    unanswered.current = attempt;
    const send = () =>
      createPlaylist({ name: wanted }).then(
        ({ id }) => id,
        async (failure) => {
          const created = isUndecided(failure) && (await findCreated(attempt).catch(() => null));
          if (!created) throw failure;
          return created;
        },
      );
    const id = (earlier && (await findCreated(earlier))) ?? (await send());
    unanswered.current = null;
    return id;
  }

  async function createVaultPlaylist(): Promise<void> {
    const isStillOpen = dialogs.begin();
    isCancelled.current = false;
    setCreating(true);
    setError('');
    try {
      const id = await create(name.trim());
      forgetName(name);
      if (isCancelled.current) await deletePlaylist(id);
      if (isStillOpen()) {
        close();
        setSheetId(id);
      }
    } catch (error) {
      console.warn('[CreativeVault] 创建歌单失败', error);
      const text = errorText(error, '创建歌单失败，请重试');
      if (isStillOpen()) setError(text);
      else if (!isCancelled.current) showPassingTip(text);
    }
    setCreating(false);
  }

  return {
    name,
    setName,
    creating,
    error,
    canCreate: name.trim() !== '' && !creating,
    createVaultPlaylist,
    close,
  };
}
