/*
 * Lays out the editor's timeline: a ruler, the video tracks and an audio track with cue markers,
 * on one time axis. Timeline decides up to which second content is built and hands that limit to
 * the tracks, which leave out what starts later. Viewport owns the scrolling element, publishes
 * the zoom as a style variable and connects the element with the editor's playback. Selecting a
 * cue goes to the editor, whose state then shows the marker as pressed.
 */
import { type CSSProperties, memo, type ReactNode, useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useStagedCount } from '@/lib/react/useStagedCount';
import { formatTimecode } from '@/services/mv/model/formatters';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import { useEditor, useEditorFields, useEditorState } from '../store/useEditor';
import { spanStyle } from './spanStyle';
import { VideoTracks } from './VideoTracks';
import { attachViewport } from './viewport';
import './Timeline.css';

/**
 * Keeps ticks at least 72 pixels apart from zoom 10 upwards: 2 seconds at 36 pixels per second
 * make 72, 5 seconds at 18 make 90, 10 seconds at 10 make 100.
 */
function tickSeconds(zoom: number): number {
  if (zoom >= 36) return 2;
  return zoom >= 18 ? 5 : 10;
}

function Ruler({ endSecond }: { endSecond: number }) {
  const { durationSeconds } = useEditor().project;
  const step = useEditorState(({ zoom }) => tickSeconds(zoom));
  // The extra one is the tick at zero: 62 seconds with a step of 5 give 13 ticks, from 0 to 60.
  // The minimum also keeps the count finite when endSecond is Infinity.
  const tickCount = Math.floor(Math.min(durationSeconds, endSecond) / step) + 1;
  const ticks = Array.from({ length: tickCount }, (_, index) => index * step);
  return (
    <div className="mv-editor-ruler" aria-hidden="true">
      {ticks.map((time) => (
        <span key={time} className="mv-editor-span" style={spanStyle(time, step)}>
          {formatTimecode(time)}
        </span>
      ))}
    </div>
  );
}

/**
 * memo compares the cue by identity, so an edited cue has to arrive as a new object for its marker
 * to be rendered again.
 */
const CueMarker = memo(({ cue, isSelected }: { cue: MvSubtitle; isSelected: boolean }) => {
  const { t } = useTranslation('aiMvVideo');
  const { selectCue } = useEditor();
  return (
    <button
      type="button"
      className="mv-editor-span mv-editor-cue-marker"
      style={spanStyle(cue.start, cue.end - cue.start)}
      aria-label={`${t('subtitle_line')} ${cue.text}`}
      aria-pressed={isSelected}
      onClick={() => selectCue(cue)}
    >
      {cue.text}
    </button>
  );
});

function AudioTrack({ endSecond }: { endSecond: number }) {
  const { t } = useTranslation('aiMvVideo');
  const { audioTitle } = useEditor().project;
  const { cues, selectedCueId } = useEditorFields('cues', 'selectedCueId');
  const shown = cues.filter(({ start }) => start < endSecond);
  return (
    <div className="mv-editor-audio-track">
      <p>♪ {audioTitle || t('audio_track')}</p>
      {shown.map((cue) => (
        <CueMarker key={cue.id} cue={cue} isSelected={cue.id === selectedCueId} />
      ))}
    </div>
  );
}

/**
 * The children are created by Timeline, so when a new zoom renders this component, React finds the
 * same child elements and doesn't render them again.
 */
function Viewport({ children }: { children: ReactNode }) {
  const editor = useEditor();
  const zoom = useEditorState((state) => state.zoom);
  const viewport = useRef<HTMLDivElement>(null);
  // The effect runs after the div is mounted, so the ref is set by then.
  useEffect(() => attachViewport(viewport.current!, editor), [editor]);

  const scale = { '--second': `${zoom}px`, width: editor.project.durationSeconds * zoom } as CSSProperties;
  return (
    <div ref={viewport} className="mv-editor-viewport">
      <div className="mv-editor-tracks" style={scale}>
        {children}
      </div>
    </div>
  );
}

/** The tracks, which scroll below a fixed playhead line. */
export function Timeline({
  storyboardDisplayUrls,
}: {
  storyboardDisplayUrls: Readonly<Record<string, string>>;
}) {
  const { project, get } = useEditor();
  // At first only the visible part is rendered; each frame then adds as much again.
  const builtSeconds = useStagedCount(project.durationSeconds, innerWidth / get().zoom);
  // Clips may extend beyond the song's end if the song was replaced by a shorter one.
  const endSecond = builtSeconds < project.durationSeconds ? builtSeconds : Infinity;
  return (
    <section className="mv-editor-timeline">
      <Viewport>
        <Ruler endSecond={endSecond} />
        <VideoTracks storyboardDisplayUrls={storyboardDisplayUrls} endSecond={endSecond} />
        <AudioTrack endSecond={endSecond} />
      </Viewport>
      <div className="mv-editor-track-names" aria-hidden="true">
        <span>V1</span>
        <span>V2</span>
        <span>A</span>
      </div>
      <div className="mv-editor-playhead" />
    </section>
  );
}
