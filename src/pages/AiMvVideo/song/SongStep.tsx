import { useEffect, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { EAGER_TYPE_COVER_COUNT, preloadImages, preloadImagesWhenIdle } from '@/features/mv/imageLoading';
import { MV_TYPES } from '@/services/mv/model/mvTypes';
import { hasTimedLyrics } from '@/services/mv/model/song/lyrics';
import { hasSongAnalysis } from '@/services/mv/model/song/songAnalysis';
import { confirmScriptGeneration } from '../scripts/actions/generateScripts';
import {
  audioAnalysisRunning,
  isWorkflowResetDisabled,
  scriptLoading,
  songDurationMs,
  songPageLocked,
} from '../store/selectors';
import { useCells, useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { AiMvSongStep } from './AiMvSongStep';
import { analyzeSong } from './actions/analyzeSong';
import { startAudioAnalysis } from './actions/audioAnalysis';
import { changeLocalSongTitle, commitLocalSongTitle, uploadLocalSong } from './actions/chooseSong';
import * as direction from './actions/creativeDirection';
import { askToTakeLyrics, changeMusicMode, editSongLyrics, recognizeLyrics } from './actions/lyrics';
import { openMusicLibrary } from './actions/musicLibrary';
import { askToResetWorkflow } from './actions/resetWorkflow';
import { applySongDuration } from './actions/songDuration';
import { CreativeBriefField } from './CreativeBriefField';
import { MusicVaultPickerDialog } from './dialogs/MusicVaultPickerDialog';
import { MvTypeDetailModal } from './dialogs/MvTypeDetailModal';
import { SongDurationAdviceNotice } from './dialogs/SongDurationAdviceNotice';
import { localizeMvType, type MvType } from './localizedMvTypes';
import { lyricsStatusText, songFacts } from './songTexts';

/** Cells that are passed to the panel as props of the same name. */
const PANEL_CELLS = [
  'musicMode',
  'song',
  'uploading',
  'songError',
  'libraryLoading',
  'audioPreviewRange',
  'audioTimelineZoom',
  'audioAnalysis',
  'audioAnalysisError',
  'songLyrics',
  'songLyricsSource',
  'lyricsRecognizing',
  'lyricsError',
  'analysis',
  'analysisLoading',
  'analysisError',
  'protagonistCount',
  'singleVisualStyle',
  'aiCreateVisualStyle',
  'scriptImageModel',
  'scriptError',
] as const;

function useMvTypes(): MvType[] {
  const { t } = useTranslation('aiMvVideo');
  const mvTypes = useMemo(() => MV_TYPES.map((type) => localizeMvType(type, t)), [t]);
  useEffect(() => {
    const covers = mvTypes.map(({ cover }) => cover);
    preloadImages(covers.slice(0, EAGER_TYPE_COVER_COUNT));
    return preloadImagesWhenIdle(covers.slice(EAGER_TYPE_COVER_COUNT));
  }, [mvTypes]);
  return mvTypes;
}

/** Has its own subscription, so that a keystroke renders only this field and not the whole step. */
function ConnectedBriefField({ locked }: { locked: boolean }) {
  const workspace = useWorkspace();
  const creativeBrief = useWorkspaceState((state) => state.creativeBrief);
  return (
    <CreativeBriefField
      creativeBrief={creativeBrief}
      locked={locked}
      onCreativeBriefChange={(text) => direction.changeCreativeBrief(workspace, text)}
    />
  );
}

/** Connects the first step's panel and dialogs to the store. */
export function SongStep() {
  const workspace = useWorkspace();
  const mvTypes = useMvTypes();
  const cells = useCells(...PANEL_CELLS);
  const { offeredLyrics } = useCells('offeredLyrics');
  const dialogs = useCells('libraryOpen', 'mvTypeDetailId', 'songDurationAdviceOpen');
  const derived = useWorkspaceState((state) => ({
    songPageLocked: songPageLocked(state),
    songDurationMs: songDurationMs(state),
    audioAnalysisRunning: audioAnalysisRunning(state),
    audioAnalysisProgress: state.audioAnalysisTask?.progress ?? 0,
    selectedMvType: state.mvTypeId,
    selectedStyleIds: state.userSelectedStyleIds,
    selectedRatio: state.aspectRatio,
    scriptLoading: scriptLoading(state),
    isWorkflowResetDisabled: isWorkflowResetDisabled(state),
  }));
  const detailType = mvTypes.find(({ id }) => id === dialogs.mvTypeDetailId);

  return (
    <>
      <AiMvSongStep
        {...cells}
        {...derived}
        mvTypes={mvTypes}
        briefField={<ConnectedBriefField locked={derived.songPageLocked} />}
        hasTimestampedLyrics={hasTimedLyrics(cells.songLyrics)}
        lyricsStatusText={lyricsStatusText(cells)}
        hasLyricsOffer={offeredLyrics !== null}
        hasAnalysisResult={hasSongAnalysis(cells.analysis)}
        songFacts={songFacts(cells)}
        onMusicModeChange={(mode) => changeMusicMode(workspace, mode)}
        onLocalSongTitleChange={(title) => changeLocalSongTitle(workspace, title)}
        onCommitLocalSongTitle={() => commitLocalSongTitle(workspace)}
        onOpenLocalFile={(file) => uploadLocalSong(workspace, file)}
        onOpenLibrary={() => openMusicLibrary(workspace)}
        onSongDuration={(seconds) => applySongDuration(workspace, seconds)}
        onRetryAudioAnalysis={() => startAudioAnalysis(workspace)}
        onRecognizeLyrics={() => recognizeLyrics(workspace)}
        onTakeLyricsOffer={() => askToTakeLyrics(workspace)}
        onSongLyricsChange={(text) => editSongLyrics(workspace, text)}
        onAnalyzeSong={() => analyzeSong(workspace)}
        onOpenMvType={(mvTypeDetailId) => workspace.set({ mvTypeDetailId })}
        onProtagonistCountChange={(count) => direction.changeProtagonistCount(workspace, count)}
        onVisualStyleIdsChange={(ids) => direction.changeVisualStyleIds(workspace, ids)}
        onSingleVisualStyleChange={(isOn) => direction.changeSingleVisualStyle(workspace, isOn)}
        onAiCreateVisualStyleChange={(isOn) => direction.changeAiCreateVisualStyle(workspace, isOn)}
        onRatioChange={(ratio) => direction.changeAspectRatio(workspace, ratio)}
        onScriptImageModelChange={(scriptImageModel) => workspace.set({ scriptImageModel })}
        onResetWorkflow={() => askToResetWorkflow(workspace)}
        onGenerateScripts={() => confirmScriptGeneration(workspace)}
      />
      {dialogs.libraryOpen && <MusicVaultPickerDialog />}
      {detailType && (
        <MvTypeDetailModal
          mvType={detailType}
          locked={derived.songPageLocked}
          onClose={() => direction.closeMvTypeModal(workspace)}
          onSelect={({ id }) => direction.selectMvType(workspace, id)}
        />
      )}
      <SongDurationAdviceNotice
        open={dialogs.songDurationAdviceOpen}
        onClose={() => workspace.set({ songDurationAdviceOpen: false })}
      />
    </>
  );
}
