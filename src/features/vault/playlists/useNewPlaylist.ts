import { useState } from 'react';
import { createPlaylist } from '@/services/music/playlists';
import type { VaultPlaylists } from './useVaultPlaylists';

/** The name of a new playlist, and its creation, which ends in the playlist's sheet. */
export function useNewPlaylist({ reloadMyPlaylists, setNaming, setSheetId }: VaultPlaylists) {
  const [name, setName] = useState('');
  const [creating, setCreating] = useState(false);

  function close(): void {
    setNaming(false);
    setName('');
  }

  async function createVaultPlaylist(): Promise<void> {
    setCreating(true);
    try {
      const { id } = await createPlaylist({ name: name.trim() });
      await reloadMyPlaylists();
      close();
      setSheetId(id);
    } catch (error) {
      console.warn('[CreativeVault] 创建歌单失败', error);
    }
    setCreating(false);
  }

  return { name, setName, creating, canCreate: name.trim() !== '' && !creating, createVaultPlaylist, close };
}
