import { cachedByIdentity } from '@/lib/state/cachedByIdentity';
import { asRecord, isRecord, type JsonRecord } from '@/lib/values';
import { normalizeImageQueue } from '@/services/media/model/imageQueues';
import { isTrue, oneOf, recordList, recordOrNull, toText, toTrimmedString, trimmedTextList } from '../fields';
import { normalizeCharacterImages, normalizeOneOrTwo } from '../generation/characterImage';
import { normalizeCharacterRevision, normalizeCharacterSlots } from '../generation/characterSlots';
import {
  normalizeCharacterGenerationInput,
  normalizeScriptGenerationInput,
  normalizeStoryboardGenerationInput,
  unwrapDraft,
} from '../generation/generationInput';
import { normalizeScripts } from '../generation/script';
import { normalizeStoryboards } from '../generation/storyboard';
import { normalizeBeatSegmentPlan } from '../plans/beatSegmentPlan';
import { normalizeBranchProductionPlan } from '../plans/branchProductionPlan';
import { type ModeProfile, normalizeModeProfile } from '../plans/modeProfile';
import { normalizeMusicDirectionPlan } from '../plans/musicDirectionPlan';
import { normalizeMusicReferencePlan } from '../plans/musicReferencePlan';
import { normalizeMusicMode } from '../plans/productionOptions';
import { normalizeSceneAssetCandidates, normalizeScenePlan } from '../plans/scenePlan';
import { normalizeVisualStylePlan } from '../plans/visualStylePlan';
import { aliased, anyCase, each, eitherCaseIs, optional, recordOf } from '../schema';
import { normalizeAudioAnalysis, normalizeAudioAnalysisTask } from '../song/audioAnalysis';
import { parseDurationMs, resolveSongDurationMs } from '../song/duration';
import { normalizeLyricsSource, normalizeLyricsText } from '../song/lyrics';
import { normalizeSegmentPlan } from '../song/segmentPlan';
import { normalizeMvSong } from '../song/song';
import { normalizeSongAnalysis } from '../song/songAnalysis';
import { normalizeStyleIds } from '../visualStyles';
import { readStoryboardSelection, resolveCharacterSelection } from './selections';
import { type MvVideoGeneration, normalizeVideoGeneration } from './videoGeneration';

export const MAX_CREATIVE_BRIEF_LENGTH = 500;

/** For the large fields of a draft, most of which stay as they are when it is saved. They are never mutated. */
function unlessKnown<Value>(read: (value: unknown) => Value): (value: unknown) => Value {
  const readOnce = cachedByIdentity<object, Value>(read);
  return (value) => (typeof value === 'object' && value ? readOnce(value) : read(value));
}

const readLyricsSnapshot = recordOf({
  lyrics: normalizeLyricsText,
  source: normalizeLyricsSource,
  recognition: recordOrNull,
});

/** The vocal lyrics, kept here while the music mode is instrumental. */
export type MvLyricsSnapshot = ReturnType<typeof readLyricsSnapshot>;

const readFields = recordOf({
  version: oneOf([2], 1),
  productionPlanContract: oneOf(['split-v1']),
  updatedAt: aliased('cachedAt', toText),
  /** Ids of the generation requests whose results the user has discarded. */
  discardedGenerations: trimmedTextList,

  song: normalizeMvSong,
  songDurationMs: anyCase(parseDurationMs),
  musicMode: eitherCaseIs('instrumental', normalizeMusicMode),
  songLyrics: anyCase(normalizeLyricsText),
  songLyricsSource: anyCase(normalizeLyricsSource),
  lyricsRecognition: anyCase(recordOrNull),
  vocalLyricsSnapshot: anyCase(optional(readLyricsSnapshot)),
  analysis: normalizeSongAnalysis,
  audioAnalysis: anyCase(unlessKnown(normalizeAudioAnalysis)),
  audioAnalysisTask: anyCase(normalizeAudioAnalysisTask),
  segmentPlan: anyCase(unlessKnown(normalizeSegmentPlan)),

  mvTypeId: anyCase((value, _index, draft) => toText(value || asRecord(draft.mvType).id)),
  protagonistCount: anyCase(normalizeOneOrTwo),
  creativeBrief: (value) => toText(value).slice(0, MAX_CREATIVE_BRIEF_LENGTH),
  userSelectedStyleIds: anyCase(normalizeStyleIds),
  ...each(eitherCaseIs(true, isTrue), ['singleVisualStyle', 'aiCreateVisualStyle']),
  aspectRatio: anyCase(toText),

  musicReferencePlan: anyCase(unlessKnown(normalizeMusicReferencePlan)),
  musicDirectionPlan: anyCase(unlessKnown(normalizeMusicDirectionPlan)),
  ...each(anyCase(unlessKnown(normalizeBeatSegmentPlan)), ['beatSegmentPlan', 'initialBeatSegmentPlan']),
  branchProductionPlan: anyCase(unlessKnown(normalizeBranchProductionPlan)),
  scenePlan: anyCase(unlessKnown(normalizeScenePlan)),
  sceneAssetCandidates: anyCase(unlessKnown(normalizeSceneAssetCandidates)),
  visualStylePlan: normalizeVisualStylePlan,

  generatedScripts: unlessKnown(normalizeScripts),
  selectedScript: toText,
  scriptGenerationInput: anyCase(normalizeScriptGenerationInput),

  characterMode: oneOf(['vault'], 'ai'),
  characters: normalizeCharacterSlots,
  characterRevision: normalizeCharacterRevision,
  characterImages: anyCase(unlessKnown(normalizeCharacterImages)),
  selectedCharacter: anyCase(toTrimmedString),
  selectedCharacters: anyCase(trimmedTextList),
  characterGenerationInput: anyCase(normalizeCharacterGenerationInput),
  ...each(eitherCaseIs(true, isTrue), ['characterAssetsNeedReview', 'sceneAssetsNeedReview']),

  storyboards: unlessKnown(normalizeStoryboards),
  storyboardGenerationInput: anyCase(normalizeStoryboardGenerationInput),

  ...each(normalizeImageQueue, [
    'scriptImageModel',
    'characterImageModel',
    'sceneImageModel',
    'storyboardImageModel',
  ]),
});

const readServerOnlyFields = recordOf({
  modeProfile: anyCase(normalizeModeProfile),
  ...each(anyCase(recordList), ['materialManifests', 'modelMatches']),
});

/** The whole working state of one branch of a project. The page and the server both write into it. */
export interface MvWorkflowDraft extends ReturnType<typeof readFields> {
  selectedStoryboards: string[];
  selectedStoryboard: string;
  videoGeneration?: MvVideoGeneration;
  /** This and the next two are read, but a draft built by the page leaves them out. */
  modeProfile?: ModeProfile | null;
  materialManifests?: JsonRecord[];
  modelMatches?: JsonRecord[];
}

function readDraft(stored: JsonRecord): MvWorkflowDraft {
  const draft = readFields(stored);
  const songDurationMs = draft.songDurationMs || resolveSongDurationMs(draft.song, draft.lyricsRecognition);
  const videoGeneration = normalizeVideoGeneration(
    stored.videoGeneration || stored.video_generation,
    draft.storyboards,
    songDurationMs,
  );
  return {
    ...draft,
    ...readServerOnlyFields(stored),
    songDurationMs,
    ...resolveCharacterSelection(draft.selectedCharacter, draft.selectedCharacters, draft.characterImages),
    ...readStoryboardSelection(stored, draft.storyboards),
    ...(videoGeneration && { videoGeneration }),
  };
}

/**
 * Takes a project's or branch's metadata, or a bare draft. Metadata without a draft reads as a draft of defaults,
 * so a reduced copy of a project must never be restored and saved back.
 */
export const normalizeWorkflowDraft = (value: unknown): MvWorkflowDraft | null =>
  isRecord(value) ? readDraft(unwrapDraft(value)) : null;

export const emptyWorkflowDraft = (): MvWorkflowDraft => readDraft({});
