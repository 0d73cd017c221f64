/*
 * Lets the user pick a song from a local file or the music vault, and shows its title, source,
 * duration, waveform and the state of its audio analysis. A chosen file goes to the parent, which
 * uploads it and passes the song back in; the waveform then reports the duration in seconds, and
 * the parent returns it in milliseconds. The analysis status is a component of its own, so that it
 * can also be shown apart from the panel with the same props.
 */
import { type ReactNode, type RefObject, useImperativeHandle } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { type AudioPreviewRange, MvAudioWaveform } from '@/features/mv/MvAudioWaveform/MvAudioWaveform';
import { useFileChooser } from '@/lib/react/useFileChooser';
import { formatDurationMs } from '@/services/mv/model/formatters';
import type { MvAudioAnalysis } from '@/services/mv/model/song/audioAnalysis';
import { MAX_SONG_TITLE_LENGTH, type MvSong } from '@/services/mv/model/song/song';
import './SongPanel.css';

interface AudioStatusProps {
  songPageLocked: boolean;
  /**
   * The result of the audio structure analysis. Here it matters just whether it is null, which
   * tells ready from waiting or failed.
   */
  audioAnalysis: MvAudioAnalysis | null;
  audioAnalysisRunning: boolean;
  /** From 0 to 100. */
  audioAnalysisProgress: number;
  /**
   * Empty when there is none. It also decides whether the retry button is there.
   */
  audioAnalysisError: string;
  onRetryAudioAnalysis(): void;
}

export interface SongPanelProps extends AudioStatusProps {
  song: MvSong | null;
  /** 0 while unknown. */
  songDurationMs: number;
  uploading: boolean;
  /** An error of the upload or of the music vault. */
  songError: string;
  libraryLoading: boolean;
  /** The input is reset after each choice, so that the same file can be chosen again. */
  fileInputRef?: RefObject<HTMLInputElement | null>;
  audioPreviewRange: AudioPreviewRange | null;
  audioTimelineZoom: number;
  onLocalSongTitleChange(title: string): void;
  /**
   * Called when the title field loses focus, while `onLocalSongTitleChange` is called for each
   * edit. The parent can thus show every keystroke and save once.
   */
  onCommitLocalSongTitle(): void;
  onOpenLocalFile(file: File): void;
  onOpenLibrary(): void;
  onSongDuration(seconds: number): void;
}

/**
 * Lists both MIME types and file extensions, so that a file whose type the system doesn't know is
 * still matched by its name. It filters the file dialog and doesn't check the content.
 */
const ACCEPTED_FILES = 'audio/mpeg,audio/mp3,audio/flac,.mp3,.flac';

export function SongPanel({ children, ...props }: SongPanelProps & { children: ReactNode }) {
  const { t } = useTranslation('aiMvVideo');
  const { song, songPageLocked: locked, uploading } = props;
  const chooser = useFileChooser({
    accept: ACCEPTED_FILES,
    onChoose: ([file]) => props.onOpenLocalFile(file),
  });
  // Gives the parent the same input element that the chooser uses. It is set during React's
  // commit, after the input below has been attached, and that input is always rendered, which is
  // why the `!` holds. Without a `fileInputRef` nothing is set.
  useImperativeHandle(props.fileInputRef, () => chooser.inputProps.ref.current!);
  // A duration of 0 gives the loading text, and 65 400 ms give 1:05.
  const duration = formatDurationMs(props.songDurationMs, t('duration_loading'));

  // The title can be edited only for a local upload; a song from another source has a fixed
  // heading. The file input is disabled by the lock as well as its button, because the parent can
  // reach the input through the ref. The waveform and the status need an audio URL, but `children`
  // are rendered in any case, so the caller has to check for a song itself.
  return (
    <div className="mv-song-panel">
      <div>
        {song?.sourceLabelKey === 'source_local_upload' ? (
          <input
            className="field mv-song-title-field"
            aria-label={t('local_song_title_label')}
            placeholder={t('local_song_title_placeholder')}
            maxLength={MAX_SONG_TITLE_LENGTH}
            value={song.title}
            disabled={locked}
            onChange={(event) => props.onLocalSongTitleChange(event.target.value)}
            onBlur={() => props.onCommitLocalSongTitle()}
          />
        ) : (
          <h3 className="mv-song-title">{song?.title ?? t('choose_song')}</h3>
        )}
        <p className="mv-step-note">
          {song
            ? `${t(song.sourceLabelKey)} · ${t('song_duration_value', { duration })}`
            : t('choose_song_hint')}
        </p>
      </div>

      <div className="mv-song-sources">
        <button
          type="button"
          className="button button--small"
          disabled={locked || uploading}
          onClick={chooser.open}
        >
          {t(uploading ? 'uploading' : 'local_upload')}
        </button>
        <button
          type="button"
          className="button button--small"
          disabled={locked || props.libraryLoading}
          onClick={() => props.onOpenLibrary()}
        >
          {t('music_vault')}
        </button>
        <input {...chooser.inputProps} disabled={locked} />
        <ErrorLine text={props.songError} />
      </div>

      {song?.audioUrl ? (
        <>
          <MvAudioWaveform
            audioUrl={song.audioUrl}
            previewRange={props.audioPreviewRange}
            zoom={props.audioTimelineZoom}
            onDuration={props.onSongDuration}
          />
          <AudioStatus {...props} />
        </>
      ) : (
        <p className="mv-song-no-waveform">{t('waveform_empty')}</p>
      )}
      {children}
    </div>
  );
}

/**
 * Shows one line for the state of the audio analysis, with a retry button after an error.
 */
export function AudioStatus({
  songPageLocked,
  audioAnalysis,
  audioAnalysisRunning: running,
  audioAnalysisProgress: progress,
  audioAnalysisError: error,
  onRetryAudioAnalysis,
}: AudioStatusProps) {
  const { t } = useTranslation('aiMvVideo');

  // The order of the checks settles which state wins when several props are set. A run comes
  // first, so an old error isn't shown as the text during a retry: with '分析失败' and a progress of
  // 40 the line reads '音频结构 40%'. A result comes before an error, and with none of the three the
  // line says that the analysis is waiting.
  function status(): [className: string, text: string] {
    if (running) return ['is-running', t('audio_analysis_background_progress', { progress })];
    if (audioAnalysis) return ['is-ready', t('audio_analysis_background_ready')];
    return error ? ['is-failed', error] : ['', t('audio_analysis_background_waiting')];
  }
  const [className, text] = status();

  // The lock takes away the button but not the text, so a locked page still tells why the analysis
  // failed.
  return (
    <div className={`mv-song-status ${className}`}>
      <span role="status">{text}</span>
      {error && !songPageLocked && (
        <button type="button" className="button button--small" onClick={() => onRetryAudioAnalysis()}>
          {t('retry')}
        </button>
      )}
    </div>
  );
}
