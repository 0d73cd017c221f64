import { useTranslation } from 'react-i18next';
import {
  type VaultCandidate,
  VaultCandidateList,
} from '@/components/media/VaultCandidateList/VaultCandidateList';
import { Dialog } from '@/components/overlays/Dialog';
import { asRecord, finiteNumber, type JsonRecord } from '@/lib/values';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { toText } from '@/services/mv/model/fields';
import { formatDurationMs } from '@/services/mv/model/formatters';
import { musicItemCoverUrl } from '@/services/mv/model/song/song';
import { ErrorLine } from '../../controls/ErrorLine';
import { KickerTitle } from '../../frame/KickerTitle';
import { mvText } from '../../store/texts';
import { useCells, useWorkspace } from '../../store/useWorkspace';
import {
  chooseVaultSong,
  isEligibleVaultSong,
  loadMoreMusicLibrary,
  vaultSongTitle,
} from '../actions/musicLibrary';
import './MusicVaultPickerDialog.css';

function toCandidate(item: JsonRecord, chosenId: string | undefined): VaultCandidate {
  const id = toText(item.id);
  const metadata = asRecord(item.metadata);
  const cover = musicItemCoverUrl(metadata);
  return {
    id,
    type: 'music',
    title: vaultSongTitle(item),
    coverUrl: resolveImageUrl(cover) ?? cover,
    info: mvText('library_song_meta', {
      genre: toText(metadata.genre) || mvText('untagged_genre'),
      duration: formatDurationMs(finiteNumber(metadata.duration_ms), mvText('unknown')),
      bpm: toText(metadata.bpm) || mvText('bpm_unknown'),
    }),
    fallbackLabel: mvText('source_music_vault'),
    selected: id === chosenId,
  };
}

export function MusicVaultPickerDialog() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const state = useCells(
    'song',
    'libraryItems',
    'libraryHasMore',
    'libraryLoading',
    'libraryLoadingMore',
    'analysisError',
  );
  const songs = state.libraryItems.filter(isEligibleVaultSong);
  const isLoading = state.libraryLoading || state.libraryLoadingMore;

  function choose({ id }: VaultCandidate): void {
    const item = songs.find((song) => toText(song.id) === id);
    if (item) chooseVaultSong(workspace, item);
  }

  return (
    <Dialog
      label={t('music_vault')}
      title={<KickerTitle kicker={t('music_vault')} title={t('library_title')} />}
      closeLabel={t('close')}
      onClose={() => workspace.set({ libraryOpen: false })}
    >
      <div className="dialog-body mv-vault-picker">
        <VaultCandidateList
          type="music"
          items={songs.map((item) => toCandidate(item, state.song?.id))}
          hasMore={state.libraryHasMore}
          loadingMore={isLoading}
          onLoadMore={() => void loadMoreMusicLibrary(workspace)}
          onSelect={choose}
        />
        <ErrorLine text={state.analysisError} />
        {(isLoading || (songs.length === 0 && !state.analysisError)) && (
          <p className="ai-mv-hint" role="status">
            {t(isLoading ? 'loading_library' : 'empty_library')}
          </p>
        )}
      </div>
    </Dialog>
  );
}
