import type { BeatLine } from '../model/lines';
import type { TapVerdict, TuneWindow } from '../model/polish';
import { START_ENERGY } from '../model/scoring';
import type { BeatSyncOutcome, PlatformSong } from './requests';

type Scene = 'home' | 'catch' | 'tune' | 'showtime' | 'result';
export type Act = 'act1' | 'act2' | 'act3';

interface FloatingPoints {
  id: number;
  points: number;
  hyped: boolean;
  left: string;
  top: string;
}

export interface GameState {
  scene: Scene;
  /** The title card that is shown before the next scene. */
  act: Act | null;
  countdown: number | null;
  lines: BeatLine[];
  score: number;

  practiceIndex: number;
  practiceLyrics: string;
  platformSong: PlatformSong | null;
  ownAudio: File | null;
  /** Kept while another song is chosen. */
  ownLyrics: string;
  usesOwnLyrics: boolean;

  sourceReady: boolean;
  playing: boolean;
  time: number;
  duration: number;
  speed: number;

  /** The line to catch next; the number of lines once all are caught. */
  current: number;
  combo: number;
  maxCombo: number;
  energy: number;
  floatingPoints: FloatingPoints[];

  /** The line being polished; -1 once all are locked. */
  selection: number;
  loop: TuneWindow | null;
  taps: number[];
  verdict: TapVerdict | null;
  chain: number;
  litLine: number;

  record: 'none' | 'posting' | BeatSyncOutcome;
  /** The LRC text that was last recorded. */
  recordedLrc: string | null;
  /** The LRC text that was last applied, copied or downloaded. */
  keptLrc: string | null;
  /** Whether the player is being asked if the times may be lost. */
  askingToQuit: boolean;
  /** The song is paused for that question. */
  playsAfterQuestion: boolean;
}

export const NOTHING_RECORDED = { record: 'none', recordedLrc: null, keptLrc: null } as const;

export const initialState: GameState = {
  scene: 'home',
  act: null,
  countdown: null,
  lines: [],
  score: 0,
  practiceIndex: 0,
  practiceLyrics: '',
  platformSong: null,
  ownAudio: null,
  ownLyrics: '',
  usesOwnLyrics: false,
  sourceReady: false,
  playing: false,
  time: 0,
  duration: 0,
  speed: 1,
  current: 0,
  combo: 0,
  maxCombo: 0,
  energy: START_ENERGY,
  floatingPoints: [],
  selection: -1,
  loop: null,
  taps: [],
  verdict: null,
  chain: 0,
  litLine: 0,
  ...NOTHING_RECORDED,
  askingToQuit: false,
  playsAfterQuestion: false,
};
