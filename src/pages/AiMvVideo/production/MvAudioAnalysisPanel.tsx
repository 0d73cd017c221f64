/*
 * Shows what the analysis found in the song and lets the user adjust and confirm its segments. The
 * branch's own beat plan is shown if there is one, otherwise the song's plan, and the timeline and
 * the rows are both drawn from that one list. Edits don't pass through this component: the rows
 * write to the workspace, and the changed cells come back through useCells. The playing segment is
 * owned by the parent, so that the timeline and the rows mark the same one.
 */
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { useStagedCount } from '@/lib/react/useStagedCount';
import { beatSegmentBoundariesDiffer, segmentKey } from '@/services/mv/model/plans/beatSegmentPlan';
import type { MvAudioAnalysis } from '@/services/mv/model/song/audioAnalysis';
import { ActionButton } from '../controls/ActionButton';
import { askToDropScenes } from '../store/question';
import { scriptPageInteractionDisabled } from '../store/selectors';
import { useCells, useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { BeatTimeline } from './BeatTimeline';
import { FactList } from './FactList';
import { restoreBeatSegmentPlan } from './planEdits';
import { confirmBeatSegmentPlan } from './productionRequests';
import { SegmentRow, type ShownSegment } from './SegmentRow';
import { analysisFacts } from './segmentTexts';

/**
 * Compared with <, so a confidence of exactly 0.3 shows no notice.
 */
const LOW_TEMPO_CONFIDENCE = 0.3;
/** Few, because each row forces a layout to measure its text field. */
const ROWS_PER_FRAME = 4;

interface MvAudioAnalysisPanelProps {
  analysis: MvAudioAnalysis;
  /** The key of the segment that is playing, if any. */
  playingKey: string;
  onPreview(segment: ShownSegment): void;
}

/** The song's facts and timeline, and the editor of its segments. */
export function MvAudioAnalysisPanel({ analysis, playingKey, onPreview }: MvAudioAnalysisPanelProps) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const {
    beatSegmentPlan: beatPlan,
    segmentPlan: songPlan,
    ...cells
  } = useCells(
    'beatSegmentPlan',
    'initialBeatSegmentPlan',
    'segmentPlan',
    'musicDirectionPlan',
    'audioTimelineZoom',
    'productionLoading',
    'productionSaving',
    'productionError',
  );
  // Blocks the rows as well as the buttons, unlike productionLoading, which blocks just the
  // buttons.
  const locked = useWorkspaceState(scriptPageInteractionDisabled);
  // Everything below reads this plan, but the two kinds differ: a beat plan has a status, and a
  // song plan has a confirmed flag.
  const plan = beatPlan ?? songPlan;
  // Without a plan the timeline still gets an empty list, and its segment track disappears.
  const segments: ShownSegment[] = plan?.segments ?? [];
  // The rows are added in stages, while the facts and the timeline use all segments from the
  // start.
  const rowCount = useStagedCount(segments.length, 0, ROWS_PER_FRAME);
  // An unconfirmed beat plan must not pass as confirmed because the song's plan is, so songPlan is
  // asked only when there is no beat plan.
  const confirmed = beatPlan ? beatPlan.status === 'confirmed' : Boolean(songPlan?.confirmed);
  const busy = locked || cells.productionLoading || cells.productionSaving;
  // A missing candidate or confidence counts as 1, so no notice appears when there is nothing to
  // judge.
  const isTempoUnsure = (analysis.tempo_candidates[0]?.confidence ?? 1) < LOW_TEMPO_CONFIDENCE;

  return (
    <>
      <FactList layout="tiles" facts={analysisFacts(analysis, segments.length)} />
      {isTempoUnsure && <p className="mv-step-notice">{t('audio_analysis_low_confidence')}</p>}
      {analysis.warnings.includes('DOWNBEAT_UNAVAILABLE') && (
        <p className="mv-step-notice">{t('audio_analysis_downbeat_fallback')}</p>
      )}
      <BeatTimeline
        analysis={analysis}
        lyricLines={songPlan?.lyric_lines}
        segments={segments}
        playingKey={playingKey}
        zoom={cells.audioTimelineZoom}
        onZoomChange={(audioTimelineZoom) => workspace.set({ audioTimelineZoom })}
        onPreview={onPreview}
      />
      {plan && (
        <>
          <header className="mv-planner-head">
            <h4>{t('segment_plan_title')}</h4>
            <span data-confirmed={confirmed}>
              {t(confirmed ? 'segment_plan_confirmed' : 'segment_plan_unconfirmed', {
                revision: plan.revision,
              })}
            </span>
          </header>
          <ol className="mv-planner-segments">
            {segments.slice(0, rowCount).map((segment, index) => {
              // The same key finds the music direction unit and the playing segment. Since it is
              // also the React key, a row keeps its expanded state while its boundaries move.
              const key = segmentKey(segment);
              // nextEndMs is read from the full list and not from the slice. Otherwise the last
              // row mounted so far would look like the last segment, and would show a fixed end
              // until more rows arrive.
              return (
                <SegmentRow
                  key={key}
                  segment={segment}
                  index={index}
                  nextEndMs={segments[index + 1]?.end_ms}
                  unit={cells.musicDirectionPlan?.units.find(({ unit_id }) => unit_id === key)}
                  playing={key === playingKey}
                  locked={locked || cells.productionSaving}
                  onPreview={onPreview}
                />
              );
            })}
          </ol>
          <div className="mv-planner-actions">
            <ActionButton
              disabled={busy || !beatSegmentBoundariesDiffer(beatPlan, cells.initialBeatSegmentPlan)}
              onClick={() => askToDropScenes(workspace, () => restoreBeatSegmentPlan(workspace))}
            >
              {t('segment_plan_restore')}
            </ActionButton>
            <ActionButton
              primary
              disabled={busy || confirmed}
              onClick={() => confirmBeatSegmentPlan(workspace)}
            >
              {t(confirmed ? 'segment_plan_confirmed_action' : 'segment_plan_confirm')}
            </ActionButton>
          </div>
          <ErrorLine text={cells.productionError} />
        </>
      )}
    </>
  );
}
