export type MusicJobKind =
  'music' | 'cover' | 'lyrics' | 'cover_preprocess' | 'cover_lyrics' | 'region_edit' | 'single_track';

/** One piece of server-side music work. Which result fields it has depends on its kind. */
export interface MusicJob {
  id: string;
  /** "queued", "retry_wait", "reconciling" or a terminal status; any other value means that it is running. */
  status: string;
  /** Set by the app at submission. */
  client_kind?: MusicJobKind;
  /** Set by the app at submission: the job list is shared by all accounts of a device. */
  client_uid?: string;
  /** Set by the app at submission: what the service knows the request by. */
  client_request_id?: string;
  /** Set by the page that submitted it: the song that it works on. */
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
