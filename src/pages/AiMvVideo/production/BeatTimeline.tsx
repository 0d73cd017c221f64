/*
 * Draws the analysed song as stacked tracks on one time axis, with the segments as buttons on top.
 * Positions are percentages of the song's duration, so zooming changes just the width of the
 * content element and the marks move along with it. The zoom value and the playing segment belong
 * to the parent, which hears of gestures and clicks through callbacks. The analysis tracks are
 * kept apart from the segments, because they take none of the props that change during zooming,
 * dragging or playback.
 */
import { memo, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { mouseScroll } from '@/lib/gestures/mouseScroll';
import { timelinePercent } from '@/services/mv/model/formatters';
import { segmentKey } from '@/services/mv/model/plans/beatSegmentPlan';
import type { MvAudioAnalysis } from '@/services/mv/model/song/audioAnalysis';
import type { MvSegmentPlan } from '@/services/mv/model/song/segmentPlan';
import type { MvTextKey } from '../store/texts';
import type { ShownSegment } from './SegmentRow';
import { formatSpan, shortLabel } from './segmentTexts';
import { type TimelineMark, timelineMarks } from './timelineMarks';
import { useTimelineZoom } from './useTimelineZoom';
import './BeatTimeline.css';

/**
 * Keeps a bar visible in silent passages: a normalized energy of 0.02 would be 2% high and is
 * drawn at 4%, while 0.5 stays at 50%.
 */
const MIN_BAR_PERCENT = 4;

interface AnalysisTracksProps {
  analysis: MvAudioAnalysis;
  /**
   * Undefined as long as the song has no segment plan; the lyrics track is then empty and isn't
   * drawn.
   */
  lyricLines: MvSegmentPlan['lyric_lines'] | undefined;
}

interface BeatTimelineProps extends AnalysisTracksProps {
  segments: ShownSegment[];
  playingKey: string;
  zoom: number;
  onZoomChange(zoom: number): void;
  onPreview(segment: ShownSegment): void;
}

/**
 * The width comes from the length of the span, not from its end: 8000 to 12000 ms is placed at
 * 8000 and is 4000 wide. Both values need the same spanMs as the marks, or the tracks no longer
 * line up.
 */
const placeSpan = ({ start_ms, end_ms }: { start_ms: number; end_ms: number }, spanMs: number) => ({
  left: timelinePercent(start_ms, spanMs),
  width: timelinePercent(end_ms - start_ms, spanMs),
});

export function BeatTimeline({
  analysis,
  lyricLines,
  segments,
  playingKey,
  zoom,
  onZoomChange,
  onPreview,
}: BeatTimelineProps) {
  const { t } = useTranslation('aiMvVideo');
  const area = useTimelineZoom(zoom, onZoomChange);
  return (
    <section
      {...mouseScroll}
      ref={area}
      className="mv-beat-timeline"
      aria-label={t('audio_timeline_gesture')}
    >
      <div className="mv-beat-timeline-content" style={{ width: `${zoom * 100}%` }}>
        <AnalysisTracks analysis={analysis} lyricLines={lyricLines} />
        <Track label="beat_segment_title" kind="segments">
          {segments.map((segment) => {
            // The key serves as React key, as label and for the comparison with playingKey, so it
            // has to be unique among the segments.
            const key = segmentKey(segment);
            return (
              <button
                key={key}
                type="button"
                title={`${key} ${formatSpan(segment)}`}
                aria-pressed={key === playingKey}
                style={placeSpan(segment, analysis.duration_ms)}
                onClick={() => onPreview(segment)}
              >
                {shortLabel(key)}
              </button>
            );
          })}
        </Track>
      </div>
    </section>
  );
}

function Track({ label, kind, children }: { label: MvTextKey; kind: string; children: ReactNode[] }) {
  const { t } = useTranslation('aiMvVideo');
  // Hides the label together with an empty track. This works because a lone {list} child arrives
  // as the array itself; with a second child beside it, length would count the children and not
  // the marks.
  if (children.length === 0) return null;
  return (
    <div>
      <span className="mv-beat-track-label">{t(label)}</span>
      <div className="mv-beat-track" data-kind={kind}>
        {children}
      </div>
    </div>
  );
}

/** Memoised: these are hundreds of elements, and zooming or dragging a boundary doesn't change them. */
const AnalysisTracks = memo(function AnalysisTracks({ analysis, lyricLines = [] }: AnalysisTracksProps) {
  const spanMs = analysis.duration_ms;
  const { energy, beats, downbeats, onsets } = timelineMarks(analysis);
  // Shared by the beats, downbeats, onsets and lyrics. A lyric line passes its end time and no
  // opacity, so it is marked where it ends and at the stylesheet's opacity.
  const mark = ({ id, timeMs, opacity, title }: TimelineMark) => (
    <i key={id} title={title} style={{ left: timelinePercent(timeMs, spanMs), opacity }} />
  );
  const block = (span: { id: string; start_ms: number; end_ms: number }, text: string) => (
    <span key={span.id} title={text} style={placeSpan(span, spanMs)}>
      {text}
    </span>
  );

  // The energy bars share 70% of the width, which leaves gaps between them: 100 bars are 0.7% wide
  // each.
  return (
    <>
      <Track label="audio_track_energy" kind="energy">
        {energy.map(({ time_ms, normalized }) => (
          <i
            key={time_ms}
            style={{
              left: timelinePercent(time_ms, spanMs),
              width: `${70 / energy.length}%`,
              height: `${Math.max(MIN_BAR_PERCENT, normalized * 100)}%`,
            }}
          />
        ))}
      </Track>
      <Track label="audio_track_sections" kind="sections">
        {analysis.sections.map((section) => block(section, section.label))}
      </Track>
      <Track label="audio_track_beats" kind="beats">
        {beats.map(mark)}
      </Track>
      <Track label="audio_track_downbeats" kind="downbeats">
        {downbeats.map(mark)}
      </Track>
      <Track label="audio_track_onsets" kind="onsets">
        {onsets.map(mark)}
      </Track>
      <Track label="audio_track_silence" kind="silence">
        {analysis.silence_fades.map((span) => block(span, span.type))}
      </Track>
      <Track label="audio_track_lyrics" kind="lyrics">
        {lyricLines.map(({ id, end_ms, text }) => mark({ id, timeMs: end_ms, title: text }))}
      </Track>
    </>
  );
});
