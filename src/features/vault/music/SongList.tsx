/*
 * Shows the songs in small steps and remembers how many were shown, so that the next mount can
 * start with as many. SongList decides which rows exist and passes each row its own state. SongRow
 * converts the item for the card and ties the card's callbacks to the item's id.
 */
import { memo, useEffect, useState } from 'react';
import { useGrowingList } from '@/lib/react/useGrowingList';
import { isAudioLabItem, type MusicVaultItem } from '@/services/vault/model/musicItem';
import { useAuth } from '@/state/auth';
import { canRename } from '../model/musicList';
import type { OpenPublish } from '../overlay/usePublishTarget';
import { VaultSongCard } from '../VaultSongCard';
import { cardSongOf } from './songViews';
import type { MusicView } from './useMusicView';
import type { MusicActions, VaultMusic } from './useVaultMusic';

/**
 * Each step is laid out and painted in one task, and a card takes about 10 ms on a slow phone. The first step
 * shares its task with the opening of the section.
 */
const REVEAL = { firstCount: 1, pageSize: 2 };

interface SongListProps {
  songs: readonly MusicVaultItem[];
  music: VaultMusic;
  view: MusicView;
  openPublish: OpenPublish;
  onOpenDetail: (id: string) => void;
}

export function SongList({ songs, music, view, ...handlers }: SongListProps) {
  // Read once per mount, so later growth doesn't change it: a remembered count of 7 starts with 7
  // songs, and 0 starts with 1.
  const [firstCount] = useState(Math.max(REVEAL.firstCount, view.songs.shownCount));
  const { shown, endRef } = useGrowingList(songs, { ...REVEAL, firstCount });
  // Writes to the object in place, which renders nothing. Without the check, closing the vault
  // during loading would replace a remembered 7 by 0.
  useEffect(() => {
    // While the songs load, the list is empty.
    if (shown.length > 0) view.songs.shownCount = shown.length;
  }, [view.songs, shown.length]);
  return (
    <>
      {shown.map((item) => (
        <SongRow
          key={item.id}
          item={item}
          saving={music.savingIds.includes(item.id)}
          deleting={music.deletingIds.includes(item.id)}
          actions={music.actions}
          {...handlers}
        />
      ))}
      <div ref={endRef} className="vault-music-end" />
    </>
  );
}

interface SongRowProps extends Pick<SongListProps, 'openPublish' | 'onOpenDetail'> {
  item: MusicVaultItem;
  saving: boolean;
  deleting: boolean;
  actions: MusicActions;
}

/**
 * `memo` skips a row whose props are unchanged. That is why a row gets `saving` and `deleting` as
 * booleans instead of the id lists, which change for all rows at once, and why `actions` must keep
 * its identity.
 */
const SongRow = memo(({ item, saving, deleting, actions, openPublish, onOpenDetail }: SongRowProps) => {
  const song = cardSongOf(item, useAuth().profile);
  const { id } = item;
  return (
    <VaultSongCard
      {...song}
      showSettings
      downloadAccess={song.isSaved ? 'allowed' : 'hidden'}
      saving={saving}
      deleting={deleting}
      onSave={() => actions.saveMusicItem(id)}
      onDelete={() => actions.deleteMusicItem(item)}
      onRename={canRename(item) ? (title) => actions.renameMusicItem(id, title) : undefined}
      onOpenPublish={isAudioLabItem(item.metadata) ? undefined : () => openPublish('music', id, item)}
      onDetailClick={() => onOpenDetail(id)}
    />
  );
});
