/*
 * Shows the step in which the song is analysed and cut into segments: its waveform, the loading
 * state and the analysis panel. The preview joins them. A click on a segment in the panel sets the
 * range in the workspace, the waveform plays that range, and its report that playback stopped
 * clears the highlighted segment again.
 */
import { useCallback, useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { MvAudioWaveform } from '@/features/mv/MvAudioWaveform/MvAudioWaveform';
import { segmentKey } from '@/services/mv/model/plans/beatSegmentPlan';
import { StepSection } from '../controls/StepSection';
import { previewAudioRange } from '../song/actions/songDuration';
import { PRODUCTION_PLANNER_ELEMENT_ID } from '../store/navigation';
import { useCells, useWorkspace } from '../store/useWorkspace';
import { MvAudioAnalysisPanel } from './MvAudioAnalysisPanel';
import type { ShownSegment } from './SegmentRow';
import './MvProductionPlanner.css';

/** The server reports no progress: all plans arrive in one answer. */
const LOADING_PERCENT = 50;

/**
 * playingKey says which segment is highlighted, and paused tells the waveform to stop. They are
 * separate because playback can also end by itself, which clears the key without a request to
 * pause.
 */
function useSegmentPreview() {
  const workspace = useWorkspace();
  const [playingKey, setPlayingKey] = useState('');
  const [paused, setPaused] = useState(false);
  // Otherwise the next waveform that is mounted would play the range again.
  useEffect(() => () => workspace.set({ audioPreviewRange: null }), [workspace]);

  // Depends on playingKey, so the callback changes when another segment plays, but stays the same
  // while a boundary is dragged. The memoised rows rely on that.
  const toggle = useCallback(
    (segment: ShownSegment) => {
      // A click on the playing segment A pauses it and clears the key. A click on B while A plays
      // keeps paused false, moves the key to B and asks for the range of B.
      const stops = segmentKey(segment) === playingKey;
      setPaused(stops);
      setPlayingKey(stops ? '' : segmentKey(segment));
      if (!stops) previewAudioRange(workspace, segment);
    },
    [workspace, playingKey],
  );
  const onPlaybackChange = (playing: boolean) => {
    // A start needs no handling, since toggle has already set the key.
    if (!playing) setPlayingKey('');
  };
  return { playingKey, paused, toggle, onPlaybackChange };
}

export function MvProductionPlanner() {
  const { t } = useTranslation('aiMvVideo');
  const cells = useCells(
    'song',
    'audioAnalysis',
    'audioPreviewRange',
    'audioTimelineZoom',
    'productionLoading',
    'productionError',
  );
  const preview = useSegmentPreview();

  return (
    <StepSection id={PRODUCTION_PLANNER_ELEMENT_ID} number={2} title={t('beat_segment_title')}>
      {cells.song?.audioUrl && (
        <MvAudioWaveform
          audioUrl={cells.song.audioUrl}
          previewRange={cells.audioPreviewRange}
          previewPaused={preview.paused}
          zoom={cells.audioTimelineZoom}
          onPlaybackChange={preview.onPlaybackChange}
        />
      )}
      {cells.productionLoading && (
        <p className="mv-planner-progress" role="status">
          {t('audio_analysis_progress', { progress: LOADING_PERCENT })}
          <span style={{ backgroundSize: `${LOADING_PERCENT}% 100%` }} />
        </p>
      )}
      <ErrorLine text={cells.productionError} />
      {cells.audioAnalysis && (
        <MvAudioAnalysisPanel
          analysis={cells.audioAnalysis}
          playingKey={preview.playingKey}
          onPreview={preview.toggle}
        />
      )}
    </StepSection>
  );
}
