export type MusicJobKind =
  'music' | 'cover' | 'lyrics' | 'cover_preprocess' | 'cover_lyrics' | 'region_edit' | 'single_track';

/** A music job on the server. Its result fields depend on its kind. */
export interface MusicJob {
  id: string;
  /** "queued", "retry_wait", "reconciling" or a terminal status; any other value means that it is running. */
  status: string;
  /** Set by the app at submission. */
  client_kind?: MusicJobKind;
  /** Set by the app at submission: the job list is shared by all accounts of a device. */
  client_uid?: string;
  /** Set by the app at submission: the id by which the service recognises a repeated request. */
  client_request_id?: string;
  /** Set by the app at submission, in epoch milliseconds. */
  client_sent_at?: number;
  /** Set by the page that has submitted the job: the song that is processed. */
  client_source?: string;
  error_message?: string;

  audio_url?: string;
  duration_ms?: number;
  trace_id?: string;
  vault_item_id?: string;
  song_title?: string;
  ai_file_marked?: boolean;
  ai_skip_tail_seconds?: number;
  model?: string;
  lyrics?: string;

  cover_feature_id?: string;
  formatted_lyrics?: string;
  structure_result?: string;
  audio_duration?: number;

  choices?: { id?: string; url: string; vault_item_id?: string }[];
}

const TERMINAL_STATUSES = ['succeeded', 'failed', 'cancelled'];

export const isMusicJobTerminal = ({ status }: Pick<MusicJob, 'status'>): boolean =>
  TERMINAL_STATUSES.includes(status);
