/*
 * Shows four buttons for choosing the song and the background, each from the device or from a
 * library. The file buttons open a file input and pass the picked file up, while the library
 * buttons ask the parent to open a dialog. No choice is stored here: which buttons look pressed
 * follows from the form passed in.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { LineIcon } from '@/components/media/LineIcon';
import { useFileChooser } from '@/lib/react/useFileChooser';
import type { SimpleMvForm } from './form';
import './SourceActions.css';

/**
 * Names both MIME types and extensions, as the accept attribute takes either, which helps where a
 * system reports another type for the same kind of file.
 */
const AUDIO_FILES =
  'audio/mpeg,audio/mp3,audio/wav,audio/x-wav,audio/mp4,audio/m4a,audio/aac,audio/ogg,.mp3,.m4a,.wav,.aac,.ogg';
const BACKGROUND_FILES = 'image/jpeg,image/png,image/webp,image/gif,.jpg,.jpeg,.png,.webp,.gif';

/**
 * The keys are also the allowed icon names of SourceButton, through keyof typeof.
 */
const ICON_PATHS = {
  upload: 'M12 16V4m-5 5 5-5 5 5M4 15v5h16v-5',
  song: 'M9 18V6l11-2v12M9 18a3 3 0 1 1-6 0 3 3 0 0 1 6 0Zm11-2a3 3 0 1 1-6 0 3 3 0 0 1 6 0Z',
  image: 'M4 4h16v16H4zM4 16l5-5 4 4 2-2 5 5M15.5 8.5h.01',
};

/**
 * The page's dialog state also has a reset value, which cannot be requested from here.
 */
export type SourceDialog = 'songs' | 'images';

interface SourceActionsProps {
  form: SimpleMvForm;
  onAudioFile(file: File): void;
  onBackgroundFile(file: File): void;
  onError(error: string): void;
  onOpen(dialog: SourceDialog): void;
}

export function SourceActions({ form, onAudioFile, onBackgroundFile, onError, onOpen }: SourceActionsProps) {
  const { t } = useTranslation('aiMvVideo');
  const { t: tCommon } = useTranslation('common');
  // The song and the background each have their own chooser, because the accepted types, the
  // receiving callback and the error text differ.
  const audio = useFileChooser({
    accept: AUDIO_FILES,
    // Takes the first chosen file and ignores others.
    onChoose: ([file]) => onAudioFile(file),
    onRefuse: () => onError(tCommon('error.file_unreadable')),
  });
  const background = useFileChooser({
    accept: BACKGROUND_FILES,
    onChoose: ([file]) => onBackgroundFile(file),
    onRefuse: () => onError(tCommon('error.image_unreadable')),
  });

  return (
    <div className="simple-mv-sources">
      <input {...audio.inputProps} />
      <input {...background.inputProps} />
      <SourceButton icon="upload" source={form.localAudioFile} onClick={audio.open}>
        {t('simple_mv_audio_label')}
      </SourceButton>
      <SourceButton icon="song" source={form.audioSong} onClick={() => onOpen('songs')}>
        {t('simple_mv_library_label')}
      </SourceButton>
      <SourceButton icon="upload" source={form.localBackgroundFile} onClick={background.open}>
        {t('simple_mv_background_label')}
      </SourceButton>
      <SourceButton icon="image" source={form.backgroundAsset} onClick={() => onOpen('images')}>
        {t('simple_mv_image_library_label')}
      </SourceButton>
    </div>
  );
}

interface SourceButtonProps {
  icon: keyof typeof ICON_PATHS;
  /** What was chosen this way, if anything. */
  source: object | null;
  onClick(): void;
  children: ReactNode;
}

/**
 * Compares strictly with null, so an unused source has to be null: undefined would show the button
 * as pressed.
 */
const SourceButton = ({ icon, source, onClick, children }: SourceButtonProps) => (
  <button type="button" aria-pressed={source !== null} onClick={onClick}>
    <LineIcon strokeWidth={1.6} path={ICON_PATHS[icon]} />
    {children}
  </button>
);
