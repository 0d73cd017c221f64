/*
 * Renders the clips of the video tracks, the markers at the cuts and, in the edit tool's stretch
 * mode, a handle at the end of each clip. Clicks only report a selection to the editor; the
 * pressed state comes back through its selectors. A stretch handle turns pointer movement into
 * seconds and applies it as an edit to the editor's state. The handles opt out of the viewport's
 * panning with a data attribute, so that one drag doesn't do both.
 */
import { Fragment, memo, type PointerEvent, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { MvSceneImage } from '@/features/mv/MvSceneImage';
import { classNames } from '@/lib/dom/classNames';
import { capturePointer } from '@/lib/gestures/capturePointer';
import { clipEndTime, clipPlayedDuration, type MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import { beginStretch, dragStretch } from '../model/clipEdits';
import { clipRate } from '../model/clips';
import { shotNumber, transitionAt } from '../model/cuts';
import { selectedClipOf, selectedCutOf } from '../model/editorState';
import { transitionNameKey } from '../panels/MvTransitionPanel';
import { useEditor, useEditorFields, useEditorState } from '../store/useEditor';
import { spanStyle } from './spanStyle';
import './VideoTracks.css';

/**
 * Matches the two decimals of the label: a rate of 1.004 would read 1.00x and gets no label, while
 * 1.006 shows 1.01x.
 */
const NORMAL_RATE_TOLERANCE = 0.005;

interface ClipBoxProps {
  clip: MvTimelineClip;
  imageUrl: string | undefined;
  isSelected: boolean;
}

const ClipBox = memo(({ clip, imageUrl, isSelected }: ClipBoxProps) => {
  const { t } = useTranslation('aiMvVideo');
  const { project, selectClip } = useEditor();
  const number = shotNumber(project.storyboards, clip);
  const rate = clipRate(clip);
  return (
    <button
      type="button"
      className="mv-editor-span mv-editor-clip"
      style={spanStyle(clip.start, clipPlayedDuration(clip))}
      data-track={clip.track}
      aria-label={`${t('video_track', { number: clip.track + 1 })} ${number}`}
      aria-pressed={isSelected}
      onClick={() => selectClip(clip)}
    >
      <MvSceneImage src={imageUrl} tone="signal" />
      <b>{number}</b>
      {Math.abs(rate - 1) > NORMAL_RATE_TOLERANCE && <small>{rate.toFixed(2)}x</small>}
    </button>
  );
});

function StretchHandle({ clip }: { clip: MvTimelineClip }) {
  const { t } = useTranslation('aiMvVideo');
  const { get, apply } = useEditor();
  // Holds the clip as it was at the press. Each move is calculated from that clip and the whole
  // distance, so the edits made during the drag don't add up. A ref is enough, as nothing rendered
  // depends on it.
  const drag = useRef<{ pointerId: number; x: number; clip: MvTimelineClip } | null>(null);

  function onPointerDown({ pointerId, clientX, currentTarget }: PointerEvent): void {
    capturePointer(currentTarget, pointerId);
    drag.current = { pointerId, x: clientX, clip };
    apply(beginStretch, clip);
  }

  function onPointerMove({ pointerId, clientX }: PointerEvent): void {
    // Ignores other fingers and, as drag is null between presses, a mouse that only hovers over
    // the handle.
    if (drag.current?.pointerId !== pointerId) return;
    // Pixels divided by pixels per second: 60 pixels at zoom 20 are 3 seconds, negative to the
    // left.
    apply(dragStretch, drag.current.clip, (clientX - drag.current.x) / get().zoom);
  }

  function onPointerEnd({ pointerId }: PointerEvent): void {
    if (drag.current?.pointerId === pointerId) drag.current = null;
  }

  return (
    <button
      type="button"
      className="mv-editor-span mv-editor-stretch-handle"
      style={spanStyle(clipEndTime(clip))}
      data-track={clip.track}
      data-own-drag
      aria-label={t('stretch_clip')}
      // Keyboard users stretch clips with the panel's slider.
      tabIndex={-1}
      onPointerDown={onPointerDown}
      onPointerMove={onPointerMove}
      onPointerUp={onPointerEnd}
      onPointerCancel={onPointerEnd}
    />
  );
}

function CutMarkers({ endSecond }: { endSecond: number }) {
  const { t } = useTranslation('aiMvVideo');
  const { selectCut } = useEditor();
  const { cuts, transitions } = useEditorFields('cuts', 'transitions');
  // Compared by identity below, so the selector has to return an object out of cuts for a marker
  // to appear pressed.
  const selected = useEditorState(selectedCutOf);
  // Tests the start of the clip after the cut, as the clip filter does, so a marker isn't rendered
  // before the clip it leads into.
  const shown = cuts.filter(({ to }) => to.start < endSecond);
  return shown.map((cut) => {
    const transition = transitionAt(transitions, cut);
    return (
      <button
        key={cut.key}
        type="button"
        className={classNames('mv-editor-span mv-editor-cut', transition && 'has-transition')}
        style={spanStyle(cut.to.start)}
        aria-label={t(transition ? transitionNameKey(transition.type) : 'add_transition')}
        aria-pressed={cut === selected}
        onClick={() => selectCut(cut)}
      />
    );
  });
}

export function VideoTracks({
  storyboardDisplayUrls,
  endSecond,
}: {
  storyboardDisplayUrls: Readonly<Record<string, string>>;
  /** Clips and cuts after this time aren't rendered yet. */
  endSecond: number;
}) {
  const clips = useEditorState((state) => state.clips);
  const selected = useEditorState(selectedClipOf);
  const isStretching = useEditorState(({ tool, editMode }) => tool === 'edit' && editMode === 'stretch');
  const shown = clips.filter(({ start }) => start < endSecond);
  return (
    <div className="mv-editor-video-tracks">
      {shown.map((clip) => (
        <Fragment key={clip.clip_id}>
          <ClipBox
            clip={clip}
            imageUrl={storyboardDisplayUrls[clip.storyboard_id]}
            isSelected={clip === selected}
          />
          {isStretching && <StretchHandle clip={clip} />}
        </Fragment>
      ))}
      <CutMarkers endSecond={endSecond} />
    </div>
  );
}
