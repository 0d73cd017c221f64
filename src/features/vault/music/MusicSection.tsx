/*
 * Lays out the music part of the vault: the filter menu, the stem groups, the songs and the detail
 * of one song. `music` supplies the items and the functions that change them, and `view` the
 * filter and the expanded groups. `filterMusic` splits the items for the current filter and
 * chooses the text for an empty result. The cards change nothing themselves but report through
 * callbacks.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { Menu } from '@/components/controls/Menu/Menu';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';
import { filterMusic, MUSIC_FILTERS } from '../model/musicList';
import type { OpenPublish } from '../overlay/usePublishTarget';
import { SongList } from './SongList';
import { StemGroupCard } from './StemGroupCard';
import type { MusicView } from './useMusicView';
import type { VaultMusic } from './useVaultMusic';
import { VaultSongDetail } from './VaultSongDetail';
import './MusicSection.css';

interface MusicSectionProps {
  music: VaultMusic;
  view: MusicView;
  playlistStrip: ReactNode;
  openPublish: OpenPublish;
  /** Leaves the vault for another page. */
  onLeave: (path: string) => void;
}

export function MusicSection({ music, view, playlistStrip, openPublish, onLeave }: MusicSectionProps) {
  const { t } = useTranslation('memo');
  const [detailId, setDetailId] = useState<string | null>(null);
  const { items, list, actions, deleteError } = music;
  const { filter } = view;
  const { groups, songs, emptyText } = useMemo(() => filterMusic(items, filter), [items, filter]);
  // Looked up by id in all items, not in the filtered songs. So the detail stays open when saving
  // moves a song out of the 'pending' filter, shows the changed item, and disappears when the item
  // is deleted.
  const detailItem = items.find(({ id }) => id === detailId);
  // Loading comes first, because a list that hasn't arrived yet would otherwise be called empty.
  const noteKey = list.loading ? 'vault.loading' : emptyText;
  // If a reload fails while older data is there, the list stays and no error is shown.
  const isMissing = Boolean(list.error) && !list.data;

  return (
    <div className="vault-music">
      {playlistStrip}
      <div className="vault-toolbar">
        <Menu
          placement="below"
          items={MUSIC_FILTERS.map((id) => ({
            id,
            label: t(`vault.filters.${id}`),
            checked: id === filter,
            // `setFilter` also resets the remembered number of shown songs. The `key` of SongList
            // then mounts a new list, which reads that number only at its first render.
            onSelect: () => view.setFilter(id),
          }))}
        >
          {t(`vault.filters.${filter}`)}
        </Menu>
        <button type="button" className="vault-text-button" onClick={() => onLeave('/music-studio')}>
          {t('vault.create_song')}
        </button>
      </div>

      {isMissing && <LoadFailed onRetry={list.reload} />}
      {noteKey && !isMissing && <p className="vault-note">{t(noteKey)}</p>}
      {groups.map((group) => (
        <StemGroupCard
          key={group.id}
          group={group}
          isDetailed={filter === 'stem'}
          isExpanded={view.expandedGroupIds.includes(group.id)}
          isDeleting={music.deletingIds.includes(group.id)}
          onToggle={() => view.toggleGroup(group.id)}
          onOpenMixer={() => onLeave(`/stem-mixer?group_id=${encodeURIComponent(group.id)}`)}
          onDelete={() => actions.deleteMusicItem(group)}
        />
      ))}
      <SongList
        key={filter}
        songs={songs}
        music={music}
        view={view}
        openPublish={openPublish}
        onOpenDetail={setDetailId}
      />

      {detailItem && (
        <VaultSongDetail
          item={detailItem}
          music={music}
          openPublish={openPublish}
          onClose={() => setDetailId(null)}
        />
      )}
      <NoticeDialog
        open={deleteError !== ''}
        showCloseIcon
        title={t('vault.stem_delete.failed_title')}
        message={deleteError}
        onClose={actions.clearDeleteError}
      />
    </div>
  );
}
