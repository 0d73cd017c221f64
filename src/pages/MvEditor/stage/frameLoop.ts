import type { RefObject } from 'react';
import { afterTwoFrames } from '@/lib/async/frames';
import { startCanvasLoop } from '@/lib/canvas/canvasLoop';
import { type Compositor, createCompositor } from './compositor';
import { Decoder } from './decoder';
import { createDirector } from './director';
import type { MvPreviewStageProps } from './stageProps';

const REDRAW_SECONDS = 1 / 60;

interface FrameLoopOptions {
  canvas: HTMLCanvasElement;
  videos: readonly [HTMLVideoElement, HTMLVideoElement];
  frameRatio: number;
  /** Read on every frame, so that a change of props doesn't restart the loop. */
  latestProps: RefObject<MvPreviewStageProps>;
  /** The time whose frame the canvas can't show yet; null when it does, or if there is none to show. */
  onAwaitedTime: (time: number | null) => void;
  /** Called with every frame. */
  onClipFailed: (failed: boolean) => void;
}

/** Draws the stage whenever something may have changed. Returns a cleanup function. */
export function startFrameLoop({
  canvas,
  videos,
  frameRatio,
  latestProps,
  onAwaitedTime,
  onClipFailed,
}: FrameLoopOptions): () => void {
  const reportError = () => latestProps.current.onPlaybackError();
  const decoders = [new Decoder(videos[0], reportError), new Decoder(videos[1], reportError)] as const;
  const direct = createDirector(decoders);
  let compositor: Compositor | null = null;
  let drawn: { props: MvPreviewStageProps; time: number; wasBusy: boolean } | null = null;
  let isBuffering = false;

  function buildCompositor(): void {
    try {
      compositor = createCompositor(canvas, videos, frameRatio);
    } catch {
      // Without WebGL there is no preview, but the song, the subtitles and editing still work.
      reportError();
    }
  }

  function dropCompositor(): void {
    compositor?.dispose();
    compositor = null;
  }

  function pauseDecoders(): void {
    for (const video of videos) if (!video.paused) video.pause();
  }

  function setBuffering(buffering: boolean): void {
    if (buffering === isBuffering) return;
    isBuffering = buffering;
    if (buffering) pauseDecoders();
    latestProps.current.onBufferingChange(buffering);
  }

  const isBusy = () => decoders.some((decoder) => decoder.isBusy);

  function draw(): void {
    const props = latestProps.current;
    const time = props.playheadRef.current;
    if (props.scrubbing) {
      pauseDecoders();
      setBuffering(false);
      return;
    }
    const isCurrent =
      drawn?.props === props && !drawn.wasBusy && Math.abs(time - drawn.time) <= REDRAW_SECONDS;
    if (isCurrent && !props.playing && !isBusy() && !compositor?.isDirty()) return;

    const { composition, lead } = direct(props, time, isBuffering);
    compositor?.draw(composition);
    drawn = { props, time, wasBusy: isBusy() };
    if (!lead.available || lead.targetReady) onAwaitedTime(null);
    else if (!props.playing) onAwaitedTime(time);
    onClipFailed(lead.failed);
    setBuffering(props.playing && lead.available && !lead.playbackReady);
  }

  function onContextLost(event: Event): void {
    // Otherwise the browser never restores the context.
    event.preventDefault();
    dropCompositor();
  }

  // Preparing WebGL takes a slow phone longer than the rest of the editor, which shows first.
  const cancelBuild = afterTwoFrames(buildCompositor);
  canvas.addEventListener('webglcontextlost', onContextLost);
  canvas.addEventListener('webglcontextrestored', buildCompositor);
  const stopLoop = startCanvasLoop({ draw });

  return () => {
    cancelBuild();
    stopLoop();
    canvas.removeEventListener('webglcontextlost', onContextLost);
    canvas.removeEventListener('webglcontextrestored', buildCompositor);
    setBuffering(false);
    for (const decoder of decoders) decoder.unload();
    dropCompositor();
  };
}
