import { type PointerEvent, useRef, useState } from 'react';
import { capturePointer } from '@/lib/gestures/capturePointer';
import { wholeCueTime } from '@/services/mv/model/timeline/subtitleMotion';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import { cueAt } from '../model/cueEdits';
import type { MvPreviewStageProps } from '../stage/stageProps';
import { plainSubtitleText } from './cueStyle';
import { ArtSubtitleCue, PlainSubtitleCue, RESIZE_HANDLE_CLASS } from './SubtitleCue';
import { createSubtitleGesture } from './subtitleGesture';

type SubtitleOverlayProps = Pick<
  MvPreviewStageProps,
  | 'subtitles'
  | 'playhead'
  | 'playing'
  | 'selectedCueId'
  | 'subtitleEditing'
  | 'onSelectSubtitle'
  | 'onUpdateSubtitle'
  | 'onHoldSubtitle'
> & { frameRatio: number };

export function SubtitleOverlay(props: SubtitleOverlayProps) {
  const { subtitles, playhead, selectedCueId, onSelectSubtitle, onUpdateSubtitle, onHoldSubtitle } = props;
  const editedCueId = props.subtitleEditing ? selectedCueId : '';
  const frame = useRef<HTMLDivElement>(null);
  const [gesture] = useState(createSubtitleGesture);
  const cue = cueAt(subtitles, playhead, props.playing ? '' : editedCueId);
  const Cue = cue?.art_effect === 'none' ? PlainSubtitleCue : ArtSubtitleCue;

  function onPointerDown(event: PointerEvent, pressed: MvSubtitle): void {
    event.stopPropagation();
    // The frame captures the pointer, because the cue may end and be removed during the gesture.
    capturePointer(frame.current!, event.pointerId);
    onHoldSubtitle(true);
    onSelectSubtitle(pressed.id);
    gesture.down(event, {
      cue: pressed,
      isOnHandle: (event.target as Element).classList.contains(RESIZE_HANDLE_CLASS),
      frame: frame.current!.getBoundingClientRect(),
      box: event.currentTarget.getBoundingClientRect(),
    });
  }

  function onPointerMove(event: PointerEvent): void {
    const moved = gesture.move(event);
    if (!moved) return;
    event.stopPropagation();
    onUpdateSubtitle(moved.cueId, moved.patch);
  }

  function onPointerEnd(event: PointerEvent): void {
    gesture.up(event);
    onHoldSubtitle(gesture.isUnderWay());
  }

  return (
    <div
      ref={frame}
      className="mv-editor-frame"
      onPointerMove={onPointerMove}
      onPointerUp={onPointerEnd}
      onPointerCancel={onPointerEnd}
    >
      {cue && (
        <Cue
          cue={cue.art_effect === 'none' ? { ...cue, text: plainSubtitleText(cue, props.frameRatio) } : cue}
          // Selecting a cue seeks to its start, where its effect may not show any text yet.
          playhead={!props.playing && cue.id === editedCueId ? wholeCueTime(cue, playhead) : playhead}
          selected={cue.id === editedCueId}
          onSelect={() => onSelectSubtitle(cue.id)}
          onPointerDown={(event) => onPointerDown(event, cue)}
        />
      )}
    </div>
  );
}
