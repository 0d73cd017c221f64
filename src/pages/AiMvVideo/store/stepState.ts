import type { JsonRecord } from '@/lib/values';
import type { MvLyricsSnapshot } from '@/services/mv/model/draft/workflowDraft';
import type { MvScript } from '@/services/mv/model/generation/script';
import type { ScenePlan } from '@/services/mv/model/plans/scenePlan';
import { STORYBOARD_STEP } from './storyboardState';

/*
 * The steps' state that isn't part of the draft: running requests, error lines, open dialogs. It is never
 * saved, and is reset when a project or branch is loaded, reset or left.
 */

/** Asked before an action that would discard or cost something without saying so. */
export interface Question {
  title: string;
  message: string;
  confirmLabel?: string;
  proceed(): void;
}

interface AudioPreviewRange {
  startMs: number;
  endMs: number;
  /** A new id plays the same range again. */
  requestId: number;
}

const SONG_STEP = {
  question: null as Question | null,
  uploading: false,
  /** An error of an upload or of the music list. */
  songError: '',
  lyricsRecognizing: false,
  lyricsError: '',
  /** Recognized lyrics that haven't replaced what was typed meanwhile. */
  offeredLyrics: null as MvLyricsSnapshot | null,
  analysisLoading: false,
  analysisError: '',
  audioAnalysisError: '',
  audioPreviewRange: null as AudioPreviewRange | null,
  /** The song was just chosen, and its length hasn't been checked yet. */
  songDurationAdviceDue: false,
  songDurationAdviceOpen: false,
  libraryOpen: false,
  libraryItems: [] as JsonRecord[],
  libraryPage: 0,
  libraryHasMore: false,
  libraryLoading: false,
  libraryLoadingMore: false,
  mvTypeDetailId: '',
};

const SCRIPT_STEP = {
  scriptRequestRunning: false,
  scriptError: '',
  scriptConfirmation: '' as '' | 'generate' | 'recreate',
  retryingScriptIds: [] as string[],
  branchSwitching: false,
  /** The script in the detail dialog. */
  openScriptId: '',
  /** The open script with the user's changes, while it is edited. */
  scriptEditDraft: null as MvScript | null,
  scriptTagsText: '',
  adjustmentChoiceOpen: false,
  adjustmentLoading: false,
  adjustmentError: '',
  productionLoading: false,
  scenePlanRequestRunning: false,
  productionSaving: false,
  /** Shared by the beat segment planner and the scene planner. */
  productionError: '',
  beatPlanGenerating: false,
  /** The user has agreed that an edit of the segments drops this plan. */
  scenePlanToDrop: null as ScenePlan | null,
  characterRequestRunning: false,
  characterError: '',
  regeneratingCharacterIds: [] as string[],
  characterVaultPickerOpen: false,
  characterPreviewId: '',
  busySceneStateIds: [] as string[],
  /** The scene state that waits for an image from the vault. */
  sceneVaultTarget: '',
  /** The scene image item whose original is shown. */
  scenePreviewId: '',
};

export const INITIAL_STEP_STATE = { ...SONG_STEP, ...SCRIPT_STEP, ...STORYBOARD_STEP };

export type StepState = typeof INITIAL_STEP_STATE;
