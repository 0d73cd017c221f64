import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate } from 'react-router';
import { useOpenCoverStudio } from '@/components/media/useCoverStudio';
import { Dialog } from '@/components/overlays/Dialog';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { type MusicFormState, styleToMusicFormState } from '@/services/music/musicStyles/formState';
import { isEnglish } from '@/texts/languages';
import { beatCatcherPath } from '../../model/beatCatcherPath';
import type { SongDetail } from '../../model/songDetail';
import { AddToPlaylist } from './AddToPlaylist';
import { handSongToCoverStudio, handStyleToMusicPage } from './handOffs';
import { OwnerActions, type PublishProps } from './OwnerActions';
import { SongLyrics } from './SongLyrics';
import { SongSummary } from './SongSummary';
import '../sheetTheme.css';
import './SongDetailSheet.css';

export interface SongDetailSheetProps extends PublishProps {
  open: boolean;
  song: SongDetail | null | undefined;
  onClose: () => void;
  /** Shows the cover button and the save or publish button. */
  isOwner?: boolean;
  coverImage?: string | null;
  /** Receives the copied style, which otherwise goes to the AI music page. */
  onCreateWithStyle?: (form: MusicFormState) => void;
  /**
   * Called before the sheet opens another page, so that a caller that covers the screen can close or shrink.
   */
  onBeforeNavigate?: () => void;
}

/** The details of a song, with the actions that are available for it anywhere in the app. */
export function SongDetailSheet({ open, song, ...props }: SongDetailSheetProps) {
  return open && song ? <OpenSheet key={song.id} song={song} {...props} /> : null;
}

function OpenSheet({
  song,
  onClose,
  isOwner = false,
  coverImage,
  onCreateWithStyle,
  onBeforeNavigate,
  ...publish
}: Omit<SongDetailSheetProps, 'open'> & { song: SongDetail }) {
  const { i18n } = useTranslation('common');
  const navigate = useNavigate();
  const { pathname } = useLocation();
  const openCoverStudio = useOpenCoverStudio();
  const coverUrl = resolveImageUrl(coverImage);

  function stepAside(): void {
    onClose();
    onBeforeNavigate?.();
  }

  /**
   * The player can open this sheet over the very page that it leads to, which must not enter
   * the history twice.
   */
  function leaveFor(path: string): void {
    stepAside();
    void navigate(path, { replace: path === pathname });
  }

  function createCover(): void {
    stepAside();
    openCoverStudio(handSongToCoverStudio(song));
  }

  function createWithStyle(): void {
    const vocalLanguage = isEnglish(i18n.language) ? 'en' : 'cn';
    const form = styleToMusicFormState({ ...song, ...song.styleSource }, vocalLanguage);
    if (!onCreateWithStyle) {
      leaveFor(handStyleToMusicPage(form));
      return;
    }
    onCreateWithStyle(form);
    onClose();
  }

  return (
    <Dialog
      label={song.title}
      showClose
      closeLabel="关闭"
      onClose={onClose}
      classNames={{ overlay: 'sd-overlay sd-theme', panel: 'sd-modal' }}
    >
      {isOwner && !song.autoSavedFromLibrary && (
        <OwnerActions
          {...publish}
          song={song}
          hasCover={Boolean(coverUrl)}
          onOpenCoverStudio={createCover}
          onCoverSet={onClose}
        />
      )}
      <div className="sd-content">
        <SongSummary key={coverUrl} song={song} coverUrl={coverUrl} />
        <SongLyrics song={song} onAlign={(libraryId) => leaveFor(beatCatcherPath(libraryId))} />
      </div>
      <div className="sd-dock" data-bottom-bar>
        <button type="button" className="music-sheet-button is-primary" onClick={createWithStyle}>
          用此风格创作
        </button>
        <AddToPlaylist songId={song.id} />
      </div>
    </Dialog>
  );
}
