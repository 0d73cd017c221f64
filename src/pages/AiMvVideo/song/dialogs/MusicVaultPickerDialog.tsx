/*
 * Shows the loaded music list as a picker from which a song for the project is chosen. The records
 * come from the workspace cells, are filtered to those that can be used and are turned into
 * candidates for the general dialog. A choice goes back the other way, from the candidate's id to
 * its record, which `chooseVaultSong` needs in full.
 */
import { useTranslation } from 'react-i18next';
import { EmptySongsText } from '@/components/audio/EmptySongsText';
import type { VaultCandidate } from '@/components/media/VaultCandidateList/candidate';
import { VaultPickerDialog } from '@/features/mv/VaultPickerDialog';
import { isEligibleVaultSong, vaultSongCandidate } from '@/features/mv/vaultSongs';
import { toText } from '@/services/mv/model/fields';
import { useCells, useWorkspace } from '../../store/useWorkspace';
import { chooseVaultSong, loadMoreMusicLibrary } from '../actions/musicLibrary';

export function MusicVaultPickerDialog() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const state = useCells(
    'song',
    'libraryItems',
    'libraryHasMore',
    'libraryLoading',
    'libraryLoadingMore',
    'songError',
  );
  // The empty text gets the unfiltered list instead, as `songs` may be empty although records were
  // loaded.
  const songs = state.libraryItems.filter(isEligibleVaultSong);
  const isLoading = state.libraryLoading || state.libraryLoadingMore;

  function choose({ id }: VaultCandidate): void {
    // Candidates carry the id as text while a record may hold a number, so the record's id is
    // converted before the comparison.
    const item = songs.find((song) => toText(song.id) === id);
    if (item) chooseVaultSong(workspace, item);
  }

  return (
    <VaultPickerDialog
      label={t('music_vault')}
      kicker={t('music_vault')}
      title={t('library_title')}
      type="music"
      candidates={songs.map((item) => vaultSongCandidate(item, state.song?.id))}
      hasMore={state.libraryHasMore}
      loading={isLoading}
      error={state.songError}
      status={isLoading ? t('loading_library') : ''}
      emptyText={<EmptySongsText text={t('empty_library')} songs={state.libraryItems} />}
      onLoadMore={() => void loadMoreMusicLibrary(workspace)}
      onSelect={choose}
      onClose={() => workspace.set({ libraryOpen: false })}
    />
  );
}
