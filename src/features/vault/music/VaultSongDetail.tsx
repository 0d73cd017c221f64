/*
 * Connects a vault song to the detail sheet, whose code is loaded on demand. The sheet gets a
 * converted song, while the cover, the published flag and the saving state are read directly from
 * the item and the list.
 */
import { useMemo } from 'react';
import { useLazyModule } from '@/lib/react/useLazyModule';
import { asText } from '@/lib/values';
import type { MusicVaultItem } from '@/services/vault/model/musicItem';
import { useAuth } from '@/state/auth';
import type { OpenPublish } from '../overlay/usePublishTarget';
import { songDetailOf } from './songViews';
import type { VaultMusic } from './useVaultMusic';

/**
 * Kept outside the component, so that `useLazyModule` gets the same function at every render.
 */
const loadSongSheet = () => import('@/player/sheets/SongDetailSheet/SongDetailSheet');

interface VaultSongDetailProps {
  item: MusicVaultItem;
  music: VaultMusic;
  openPublish: OpenPublish;
  onClose: () => void;
}

/** The detail sheet of one of the user's songs. It updates when the song is saved, renamed or published. */
export function VaultSongDetail({ item, music, openPublish, onClose }: VaultSongDetailProps) {
  const { profile } = useAuth();
  // Converted again only when the item or the profile is replaced, so a change must create a new
  // item instead of editing the old one.
  const song = useMemo(() => songDetailOf(item, profile), [item, profile]);
  const sheet = useLazyModule(loadSongSheet);
  const { id, metadata } = item;

  // Stays below the hooks, because React needs the same hooks at every render.
  if (!sheet) return null;
  return (
    <sheet.SongDetailSheet
      open
      isOwner
      song={song}
      coverImage={asText(metadata.cover_image) || null}
      published={metadata.published === true}
      saving={music.savingIds.includes(id)}
      onSave={() => music.actions.saveMusicItem(id)}
      onOpenPublish={song.publishDisabled ? undefined : () => openPublish('music', id, item)}
      onClose={onClose}
    />
  );
}
