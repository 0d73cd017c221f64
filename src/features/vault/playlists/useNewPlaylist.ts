import { useRef, useState } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { errorText } from '@/services/api/errorText';
import { isUndecided } from '@/services/api/failures';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';
import { createPlaylist, listMyPlaylists } from '@/services/music/playlists';
import { useKeptState } from '@/state/keptState';
import type { VaultPlaylists } from './useVaultPlaylists';

interface Attempt {
  name: string;
  /** The ids of the playlists that existed before the attempt. */
  knownIds: Set<string>;
}

/** The name of a new playlist, and its creation, after which the playlist's sheet opens. */
export function useNewPlaylist({ lists, reloadMyPlaylists, setNaming, setSheetId }: VaultPlaylists) {
  const [name, setName, forgetName] = useKeptState('new-playlist', '');
  const [creating, setCreating] = useState(false);
  const [error, setError] = useState('');
  const dialogs = useLatestOnly();
  const unanswered = useRef<Attempt | null>(null);

  function close(): void {
    dialogs.end();
    setNaming(false);
    // While the request is running, the name is kept until that has succeeded.
    if (!creating) forgetName();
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
    setCreating(true);
    setError('');
    try {
      const id = await create(name.trim());
      forgetName(name);
      await reloadMyPlaylists();
      if (isStillOpen()) {
        close();
        setSheetId(id);
      }
    } catch (error) {
      console.warn('[CreativeVault] 创建歌单失败', error);
      const text = errorText(error, '创建歌单失败，请重试');
      if (isStillOpen()) setError(text);
      else showPassingTip(text);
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
