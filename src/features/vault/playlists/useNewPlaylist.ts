import { useState } from 'react';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { errorText } from '@/services/api/errorText';
import { createPlaylist } from '@/services/music/playlists';
import type { VaultPlaylists } from './useVaultPlaylists';

/** The name of a new playlist, and its creation, which ends in the playlist's sheet. */
export function useNewPlaylist({ reloadMyPlaylists, setNaming, setSheetId }: VaultPlaylists) {
  const [name, setName] = useState('');
  const [creating, setCreating] = useState(false);
  const [error, setError] = useState('');
  const dialogs = useLatestOnly();

  function close(): void {
    dialogs.end();
    setNaming(false);
    setName('');
    setError('');
  }

  async function createVaultPlaylist(): Promise<void> {
    const isStillOpen = dialogs.begin();
    setCreating(true);
    setError('');
    try {
      const { id } = await createPlaylist({ name: name.trim() });
      await reloadMyPlaylists();
      if (isStillOpen()) {
        close();
        setSheetId(id);
      }
    } catch (error) {
      console.warn('[CreativeVault] 创建歌单失败', error);
      if (isStillOpen()) setError(errorText(error, '创建歌单失败，请重试'));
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
