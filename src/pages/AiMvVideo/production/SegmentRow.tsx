/*
 * Shows one segment with its text, its musical details and the slider for its end, and sends each
 * edit to the workspace by index. Editing may first need the user's consent: as long as canEdit is
 * false, touching the text or the slider asks a question instead of changing the plan. The end of
 * a segment is also the start of the next one, so the slider is bounded by both segments, and the
 * last one has no slider.
 */
import { memo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { GrowingTextArea } from '@/components/controls/GrowingTextArea';
import { PauseIcon, PlayIcon } from '@/components/media/mediaIcons';
import { formatMsAsSeconds } from '@/services/mv/model/formatters';
import { type BeatSegment, segmentKey } from '@/services/mv/model/plans/beatSegmentPlan';
import type { MusicDirectionUnit } from '@/services/mv/model/plans/musicDirectionPlan';
import type { MvSegment } from '@/services/mv/model/song/segmentPlan';
import { askToEditSegments, canEditSegments } from '../store/question';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { FactList } from './FactList';
import { MvSegmentBoundarySlider } from './MvSegmentBoundarySlider';
import { changeBeatSegment, changeBeatSegmentBoundary } from './planEdits';
import { formatSpan, segmentGuidance, segmentMetrics, shortLabel } from './segmentTexts';
import './SegmentRow.css';

/**
 * Kept on both sides of a boundary. With a start of 0 and a next end of 15000, the slider runs
 * from 5000 to 10000.
 */
const MIN_SEGMENT_MS = 5000;

/** A segment of the branch's own plan, or of the song's as long as the branch has none. */
export type ShownSegment = BeatSegment | MvSegment;

interface SegmentRowProps {
  segment: ShownSegment;
  /**
   * Position in the plan's segments, which the edits use to find the segment. It has to match the
   * full list.
   */
  index: number;
  /** Absent for the last segment. */
  nextEndMs: number | undefined;
  /**
   * Absent if the music direction has no unit with this segment's key.
   */
  unit: MusicDirectionUnit | undefined;
  playing: boolean;
  locked: boolean;
  onPreview(segment: ShownSegment): void;
}

/** Memoised, because dragging a boundary changes only two of up to 24 rows. */
export const SegmentRow = memo(function SegmentRow({
  segment,
  index,
  nextEndMs,
  unit,
  playing,
  locked,
  onPreview,
}: SegmentRowProps) {
  // A plain number for the next end, and not the next segment itself, keeps this row from
  // rendering again while text is typed in the next one.
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const [isExpanded, setExpanded] = useState(false);
  const key = segmentKey(segment);
  // Also the floor of the slider's max. If this segment and the next last 8000 ms together, the
  // next end minus 5000 would be 3000, below the min of 5000. The range then shrinks to the single
  // value 5000 instead of turning around.
  const min = segment.start_ms + MIN_SEGMENT_MS;
  const canEdit = useWorkspaceState(canEditSegments);
  // A ref, because it has to be readable in the very next focus event and changes nothing on the
  // screen.
  const isFocusReturning = useRef(false);

  function askToEdit(): void {
    // Set before the question opens, since the focus event it is meant for comes when the dialog
    // closes.
    isFocusReturning.current = true;
    askToEditSegments(workspace);
  }
  /** The question's dialog gives the focus back, which must not ask again. */
  function startTyping(): void {
    // The first focus without consent asks. The focus that the dialog gives back finds the flag
    // set and just clears it, so a later focus can ask again. A click on a field that already has
    // the focus causes no focus event, which is why onClick asks as well.
    if (!canEdit && !isFocusReturning.current) askToEdit();
    else isFocusReturning.current = false;
  }

  // The check for segment_id tells the two segment types apart. A segment of the song's plan has
  // no description or details, so its row is left with the times, the boundary and the play
  // button.
  return (
    <li className="mv-segment-row" data-playing={playing}>
      <p className="mv-segment-head">
        <strong>{shortLabel(key)}</strong>
        <span>
          {formatSpan(segment)} · {formatMsAsSeconds(segment.end_ms - segment.start_ms)}
        </span>
        {'segment_id' in segment && (
          <button
            type="button"
            className="mv-segment-toggle"
            aria-expanded={isExpanded}
            onClick={() => setExpanded(!isExpanded)}
          >
            {t('beat_segment_details')}
          </button>
        )}
      </p>
      {'segment_id' in segment && (
        <>
          <GrowingTextArea
            className="field"
            aria-label={t('beat_segment_visual')}
            placeholder={t('beat_segment_visual')}
            value={segment.visual_description}
            disabled={locked}
            // So that no keyboard composes a text that may be refused.
            readOnly={!canEdit}
            onFocus={startTyping}
            onClick={() => canEdit || askToEdit()}
            onChange={(event) =>
              changeBeatSegment(workspace, index, { visual_description: event.target.value })
            }
          />
          {isExpanded && (
            <>
              <section aria-label={t('beat_segment_audio_features')}>
                <FactList layout="tiles" facts={segmentMetrics(segment, unit)} />
              </section>
              <FactList layout="rows" facts={segmentGuidance(segment, unit)} />
            </>
          )}
        </>
      )}
      <div className="mv-segment-boundary">
        {nextEndMs === undefined ? (
          <span className="mv-step-note">{t('segment_fixed_end')}</span>
        ) : (
          <MvSegmentBoundarySlider
            label={t('segment_boundary_adjust', { segment: key })}
            value={segment.end_ms}
            min={min}
            max={Math.max(min, nextEndMs - MIN_SEGMENT_MS)}
            disabled={locked}
            onDragStart={() => canEdit || askToEditSegments(workspace)}
            // The arrow keys change it without a drag.
            onChange={(ms) =>
              canEdit ? changeBeatSegmentBoundary(workspace, index, ms) : askToEditSegments(workspace)
            }
          />
        )}
        <button
          type="button"
          className="icon-button mv-segment-play"
          aria-label={`${t(playing ? 'pause' : 'segment_preview')} ${key}`}
          aria-pressed={playing}
          onClick={() => onPreview(segment)}
        >
          {playing ? <PauseIcon /> : <PlayIcon />}
        </button>
      </div>
    </li>
  );
});
