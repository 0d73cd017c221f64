import type { UserStoreContext } from '@/lib/state/userStore';
import type { MusicJob } from '@/services/music/model/musicJob';
import type { LyricsVersion, MusicForm } from '../form/form';
import type { OverlayStatus, RunProgress } from '../run/progress';
import type { MusicResult } from '../run/result';
import type { PageStorage } from './storage';

export interface MusicPageState {
  form: MusicForm;
  songTitle: string;
  generationCount: number;
  /** The open cards of the pro form. */
  openSections: number[];
  /** Increases with each new creation, which also clears the form's half-typed inputs. */
  creationCount: number;

  lyricsVersion: LyricsVersion;
  lyricsBusy: boolean;
  lyricsError: string;
  lyricsHint: string;
  /** Finished lyrics that are only offered, because the user has written others meanwhile. */
  lyricsOffer: MusicJob | null;

  generating: boolean;
  overlayStatus: OverlayStatus;
  /** Null without a run, and while jobs of an earlier session are followed. */
  progress: RunProgress | null;
  error: string;
  notice: string;
  recovering: boolean;
  /** Songs of a run that were never ordered, because the app was closed or reloaded. */
  unsentSongs: number;
  /** Each change restarts the recovery loop. */
  recoveryTrigger: number;

  current: MusicResult | null;
  /** Oldest first. */
  previous: MusicResult[];
  hasResult: boolean;
  /** Each change scrolls the current result into view. */
  revealTrigger: number;
  savingIds: string[];
  publishing: boolean;
}

export interface PageContext extends UserStoreContext<MusicPageState> {
  storage: PageStorage;
}

/** The state of the page before anything was generated. */
export const BLANK_CREATION = {
  songTitle: '',
  openSections: [],
  lyricsError: '',
  lyricsHint: '',
  lyricsOffer: null,
  progress: null,
  error: '',
  notice: '',
  recovering: false,
  unsentSongs: 0,
  current: null,
  previous: [],
  hasResult: false,
} satisfies Partial<MusicPageState>;
