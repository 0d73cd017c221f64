import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import {
  type VaultCandidate,
  VaultCandidateList,
} from '@/components/media/VaultCandidateList/VaultCandidateList';
import { BottomSheet } from '@/components/overlays/BottomSheet';
import { useLatest } from '@/lib/react/useLatest';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { buildStyleTagList } from '@/services/music/musicStyles/tags';
import { murekaSongIdOf } from '@/services/music/songLyrics';
import { isStemVaultItem } from '@/services/vault/musicVaultCandidates';
import { EmptySongsText } from '../EmptySongsText';
import type { AudioSourcePickerLabels } from './labels';
import { coverOf, type LibrarySong, styleOf } from './source';
import { useSongLibrary } from './useSongLibrary';

interface SongLibraryDialogProps {
  labels: AudioSourcePickerLabels;
  listStyle: 'plain' | 'vault';
  excludeStems: boolean;
  chosenId: string;
  isSelectable: (song: LibrarySong) => boolean;
  onChoose: (song: LibrarySong) => void;
  onClose: () => void;
  /** Called with true while the first page is loading. */
  onFirstPage: (loading: boolean) => void;
  onFailure: (message: string) => void;
}

/** The user's saved songs, in a dialog over the whole page. */
export function SongLibraryDialog(props: SongLibraryDialogProps) {
  const { labels, listStyle, isSelectable, onChoose, onClose } = props;
  const library = useSongLibrary(labels.libraryFailed, props.onFailure);
  const { loadingPage, failure } = library;

  const onFirstPage = useLatest(props.onFirstPage);
  useEffect(() => onFirstPage.current(loadingPage === 1), [loadingPage, onFirstPage]);

  const songs = library.songs.filter(
    ({ metadata }) =>
      metadata.status === 'saved' &&
      Boolean(metadata.audio_url) &&
      !(props.excludeStems && isStemVaultItem(metadata)),
  );
  // The vault's list loads further pages by itself until there is a song to show.
  const isRead = loadingPage === 0 && library.page > 0 && (listStyle === 'plain' || !library.hasMore);
  const isEmpty = isRead && !failure && songs.length === 0;
  const note = (song: LibrarySong): string =>
    murekaSongIdOf(song.metadata) ? labels.compatible : labels.formatHint;

  return (
    <BottomSheet
      title={labels.modalTitle}
      closeLabel={labels.close}
      classNames={{ overlay: 'mas-library-overlay', panel: 'bottom-sheet mas-library' }}
      onClose={onClose}
    >
      <div className="mas-library-list">
        {listStyle === 'vault' ? (
          <VaultSongs {...props} songs={songs} note={note} library={library} />
        ) : (
          songs.map((song) => (
            <button
              key={song.id}
              type="button"
              className="mas-library-song"
              disabled={!isSelectable(song)}
              onClick={() => onChoose(song)}
            >
              <strong dir="auto">{song.title || labels.currentSource}</strong>
              <small>{isSelectable(song) ? note(song) : labels.incompatible}</small>
            </button>
          ))
        )}
        {loadingPage > 0 && <p role="status">{labels.loading}</p>}
        {failure && <LoadFailed small text={failure} onRetry={library.retry} />}
        {isEmpty && (
          <p>
            <EmptySongsText text={labels.empty} songs={library.songs} />
          </p>
        )}
      </div>
    </BottomSheet>
  );
}

interface VaultSongsProps extends SongLibraryDialogProps {
  songs: LibrarySong[];
  note: (song: LibrarySong) => string;
  library: ReturnType<typeof useSongLibrary>;
}

function VaultSongs({ songs, note, library, labels, chosenId, isSelectable, onChoose }: VaultSongsProps) {
  const { i18n } = useTranslation();
  const items = songs.map((song): VaultCandidate => {
    const cover = coverOf(song.metadata);
    return {
      id: song.id,
      type: 'music',
      title: song.title || labels.currentSource,
      coverUrl: resolveImageUrl(cover) ?? cover ?? undefined,
      info: buildStyleTagList(styleOf(song.metadata), i18n.language).join(' · ') || note(song),
      fallbackLabel: '♪',
      selectable: isSelectable(song),
      disabledReason: isSelectable(song) ? undefined : labels.incompatible,
      selected: song.id === chosenId,
      selectionBadge: '✓',
    };
  });
  return (
    <VaultCandidateList
      type="music"
      items={items}
      hasMore={library.hasMore}
      loadingMore={library.loadingPage > 0}
      onLoadMore={library.loadMore}
      onSelect={({ id }) => {
        const song = songs.find((candidate) => candidate.id === id);
        if (song) onChoose(song);
      }}
    />
  );
}
