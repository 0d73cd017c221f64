import { type CSSProperties, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { allowLaterPlay } from '@/lib/media/allowLaterPlay';
import { useLatest } from '@/lib/react/useLatest';
import { SubtitleOverlay } from '../subtitles/SubtitleOverlay';
import { startFrameLoop } from './frameLoop';
import { ScrubFrame } from './ScrubFrame';
import { PREVIEW_BACKGROUND } from './shaders';
import type { MvPreviewStageProps } from './stageProps';
import './MvPreviewStage.css';

const DECODER_PROPS = {
  className: 'mv-editor-decoder',
  muted: true,
  playsInline: true,
  crossOrigin: 'anonymous',
  preload: 'metadata',
  'aria-hidden': true,
} as const;

/** The video frame at the playhead with its subtitle. It fills its parent. */
export function MvPreviewStage(props: MvPreviewStageProps) {
  const { t } = useTranslation('aiMvVideo');
  const { aspectRatio, playhead, playing, scrubbing, timeline, tasks, storyboardDisplayUrls } = props;
  const frameRatio = aspectRatio === '9:16' ? 9 / 16 : 16 / 9;
  const latestProps = useLatest(props);
  const canvas = useRef<HTMLCanvasElement>(null);
  const firstVideo = useRef<HTMLVideoElement>(null);
  const secondVideo = useRef<HTMLVideoElement>(null);

  // During scrubbing, and then until the decoder has reached the new position, a still covers the canvas.
  const [stillTime, setStillTime] = useState<number | null>(null);
  if (scrubbing && stillTime !== playhead) setStillTime(playhead);
  const [clipFailed, setClipFailed] = useState(false);

  // The frame loop plays the videos when they are ready. Layout effects still belong to the tap on "play".
  useLayoutEffect(() => {
    if (!playing) return;
    for (const { current } of [firstVideo, secondVideo]) allowLaterPlay(current!);
  }, [playing]);

  useEffect(
    () =>
      startFrameLoop({
        canvas: canvas.current!,
        videos: [firstVideo.current!, secondVideo.current!],
        frameRatio,
        latestProps,
        onAwaitedTime: setStillTime,
        onClipFailed: setClipFailed,
      }),
    [frameRatio, latestProps],
  );

  const style = { '--frame-ratio': frameRatio, '--preview-background': PREVIEW_BACKGROUND } as CSSProperties;
  return (
    <div className="mv-editor-preview" style={style}>
      <canvas ref={canvas} />
      <video ref={firstVideo} {...DECODER_PROPS} />
      <video ref={secondVideo} {...DECODER_PROPS} />
      {scrubbing && <div className="mv-editor-scrub-backdrop" />}
      <ScrubFrame time={stillTime} {...{ timeline, tasks, storyboardDisplayUrls }} />
      <SubtitleOverlay {...props} frameRatio={frameRatio} />
      {clipFailed && !scrubbing && (
        <p className="mv-editor-stage-status" role="status">
          {t('preview_play_failed')}
        </p>
      )}
    </div>
  );
}
