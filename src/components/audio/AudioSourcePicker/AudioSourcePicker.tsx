import { useEffect, useRef, useState } from 'react';
import { useFileChooser } from '@/lib/react/useFileChooser';
import { useLatest } from '@/lib/react/useLatest';
import { UnreadableFileError } from '@/services/api/failures';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { audioToolFailure, authorizedApiFetch, readApiBody } from '@/services/music/audioTools';
import { SONG_FILES } from '../songFiles';
import './AudioSourcePicker.css';
import type { AudioSourcePickerLabels } from './labels';
import { SongLibraryDialog } from './SongLibraryDialog';
import { type AudioSource, type LibrarySong, songSource, uploadedSource } from './source';

export type { AudioSource, LibrarySong } from './source';

export interface AudioSourcePickerProps {
  value: AudioSource | null;
  onChange: (source: AudioSource | null) => void;
  /** Called with an empty text to clear the caller's error. */
  onError: (message: string) => void;
  labels: AudioSourcePickerLabels;
  accept?: string;
  allowUpload?: boolean;
  uploadPolicy?: string;
  /** Returns an error text to refuse the file. */
  validateFile?: (file: File) => string;
  isItemSelectable?: (song: LibrarySong) => boolean;
  candidateListStyle?: 'plain' | 'vault';
  excludeStemTracks?: boolean;
}

async function uploadAudio(
  file: File,
  policy: string,
  labels: AudioSourcePickerLabels,
  signal: AbortSignal,
): Promise<AudioSource> {
  const form = new FormData();
  form.append('file', file);
  form.append('upload_policy', policy);
  const response = await authorizedApiFetch('/api/audio-lab/upload', { method: 'POST', body: form, signal });
  if (response.status === 422) throw new UnreadableFileError();
  const body = await readApiBody(response);
  if (!response.ok || body.ok !== true || !body.audio_url) {
    throw new Error(friendlyErrorMessage(body.detail, labels.uploadFailed));
  }
  return uploadedSource(body.audio_url, file.name, labels.currentSource);
}

/** The row in which a tool's audio is chosen: a file from the device, or a saved song. */
export function AudioSourcePicker(props: AudioSourcePickerProps) {
  const { value, labels, accept = SONG_FILES, allowUpload = true, uploadPolicy = 'standard' } = props;
  const [uploading, setUploading] = useState(false);
  const [libraryOpen, setLibraryOpen] = useState(false);
  const [libraryLoading, setLibraryLoading] = useState(false);
  const latest = useLatest(props);
  const sending = useRef<AbortController>(null);
  useEffect(() => () => sending.current?.abort(), []);

  /** The latest choice wins: an upload that is still running doesn't replace it. */
  const change = (source: AudioSource | null) => {
    sending.current?.abort();
    props.onChange(source);
  };

  const upload = async (file: File) => {
    const refusal = props.validateFile?.(file);
    if (refusal) {
      props.onError(refusal);
      return;
    }
    const request = new AbortController();
    const { signal } = request;
    sending.current = request;
    setUploading(true);
    props.onError('');
    try {
      const source = await uploadAudio(file, uploadPolicy, labels, signal);
      if (!signal.aborted) latest.current.onChange(source);
    } catch (error) {
      if (!signal.aborted) latest.current.onError(audioToolFailure(error, labels.uploadFailed));
    } finally {
      setUploading(false);
    }
  };

  const chooser = useFileChooser({ accept, onChoose: ([file]) => void upload(file) });

  const choose = (song: LibrarySong) => {
    const source = songSource(song, labels.currentSource);
    if (!source.url || props.isItemSelectable?.(song) === false) return;
    change(source);
    setLibraryOpen(false);
    props.onError('');
  };

  return (
    <div className={`mas-source${value?.url ? ' has-source' : ''}`}>
      <span className="mas-source-mark" aria-hidden="true">
        ♪
      </span>
      <div className="mas-source-copy">
        <strong dir="auto">{value?.title || labels.currentSource}</strong>
        <small>{labels.formatHint}</small>
      </div>
      {allowUpload && (
        <button type="button" className="button button--small" disabled={uploading} onClick={chooser.open}>
          {uploading ? labels.uploading : labels.upload}
        </button>
      )}
      <input {...chooser.inputProps} aria-label={labels.upload} />
      <button
        type="button"
        className="button button--small"
        disabled={libraryOpen && libraryLoading}
        onClick={() => {
          props.onError('');
          setLibraryOpen(true);
        }}
      >
        {labels.library}
      </button>
      {value?.url && (
        <button
          type="button"
          className="button button--small mas-source-remove"
          title={labels.close}
          aria-label={labels.close}
          onClick={() => change(null)}
        >
          ×
        </button>
      )}
      {libraryOpen && (
        <SongLibraryDialog
          labels={labels}
          listStyle={props.candidateListStyle ?? 'plain'}
          excludeStems={props.excludeStemTracks ?? false}
          chosenId={value?.vaultItemId ?? ''}
          isSelectable={(song) => props.isItemSelectable?.(song) !== false}
          onChoose={choose}
          onClose={() => setLibraryOpen(false)}
          onFirstPage={setLibraryLoading}
          onFailure={props.onError}
        />
      )}
    </div>
  );
}
