/*
 * Offers library songs for the video in the shared picker dialog. Rows come page by page from
 * useSourceList, are narrowed to eligible songs and turned into candidates. A selection is mapped
 * back to its row and handed on as an MvSong.
 */
import { useTranslation } from 'react-i18next';
import { EmptySongsText } from '@/components/audio/EmptySongsText';
import { VaultPickerDialog } from '@/features/mv/VaultPickerDialog';
import { isEligibleVaultSong, vaultSongCandidate, vaultSongTitle } from '@/features/mv/vaultSongs';
import { type MvSong, musicItemAudioUrl } from '@/services/mv/model/song/song';
import { fetchSongPage } from './requests';
import { type SourceDialogProps, useSourceList } from './useSourceList';

export function SongDialog({ chosenId, onChoose, onError, onClose }: SourceDialogProps<MvSong>) {
  const { t } = useTranslation('aiMvVideo');
  const { list, error } = useSourceList(fetchSongPage, t('err_library_load_failed'), onError);
  // Feeds the candidates and choose alike, while EmptySongsText gets the unfiltered rows.
  const songs = list.rows.filter(isEligibleVaultSong);

  function choose({ id }: { id: string }): void {
    // The picker hands back an id, and the non-null assertion relies on the candidates being built
    // from this same songs array. Narrowing the candidates further is fine, but adding others
    // would break it.
    const item = songs.find((song) => song.id === id)!;
    const { metadata } = item;
    onChoose({
      id,
      title: vaultSongTitle(item),
      sourceLabelKey: 'source_music_vault',
      audioUrl: musicItemAudioUrl(metadata),
      metadata,
    });
  }

  return (
    <VaultPickerDialog
      kicker={t('simple_mv_library_kicker')}
      title={t('simple_mv_library_title')}
      type="music"
      candidates={songs.map((song) => vaultSongCandidate(song, chosenId))}
      hasMore={list.hasMore}
      loading={list.loading}
      error={error}
      isListError
      status={list.loading ? t('loading_library') : ''}
      emptyText={<EmptySongsText text={t('empty_library')} songs={list.rows} />}
      onLoadMore={list.loadMore}
      onSelect={choose}
      onClose={onClose}
    />
  );
}
