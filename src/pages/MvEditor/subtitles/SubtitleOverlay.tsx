import { type PointerEvent, useRef, useState } from 'react';
import { capturePointer } from '@/lib/gestures/capturePointer';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import type { MvPreviewStageProps } from '../stage/stageProps';
import { ArtSubtitleCue, PlainSubtitleCue, RESIZE_HANDLE_CLASS } from './SubtitleCue';
import { createSubtitleGesture } from './subtitleGesture';

type SubtitleOverlayProps = Pick<
  MvPreviewStageProps,
  'subtitles' | 'playhead' | 'selectedCueId' | 'subtitleEditing' | 'onSelectSubtitle' | 'onUpdateSubtitle'
>;

export function SubtitleOverlay(props: SubtitleOverlayProps) {
  const { subtitles, playhead, selectedCueId, subtitleEditing, onSelectSubtitle, onUpdateSubtitle } = props;
  const frame = useRef<HTMLDivElement>(null);
  const [gesture] = useState(createSubtitleGesture);
  const cue = subtitles.find(({ start, end }) => start <= playhead && playhead < end);
  const Cue = cue?.art_effect === 'none' ? PlainSubtitleCue : ArtSubtitleCue;

  function onPointerDown(event: PointerEvent, pressed: MvSubtitle): void {
    event.stopPropagation();
    // The frame holds the pointer: it outlives a cue that ends under the finger.
    capturePointer(frame.current!, event.pointerId);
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

  return (
    <div
      ref={frame}
      className="mv-editor-frame"
      onPointerMove={onPointerMove}
      onPointerUp={gesture.up}
      onPointerCancel={gesture.up}
    >
      {cue && (
        <Cue
          cue={cue}
          playhead={playhead}
          selected={subtitleEditing && selectedCueId === cue.id}
          onSelect={() => onSelectSubtitle(cue.id)}
          onPointerDown={(event) => onPointerDown(event, cue)}
        />
      )}
    </div>
  );
}
