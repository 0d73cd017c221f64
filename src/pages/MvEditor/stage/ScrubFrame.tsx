import { useEffect } from 'react';
import { clipAt, clipSourceTime } from '../model/clips';
import { type SpriteFrame, spriteFrameAt } from '../model/preview';
import { mediaUrl } from './decoder';
import type { MvPreviewStageProps } from './stageProps';

interface ScrubFrameProps extends Pick<MvPreviewStageProps, 'timeline' | 'tasks' | 'storyboardDisplayUrls'> {
  /** Null while the video itself is shown. */
  time: number | null;
}

function useSpritePreload(tasks: ScrubFrameProps['tasks']): void {
  useEffect(() => {
    const urls = new Set(tasks.flatMap((task) => task.preview_sprite_url || []));
    const images = [...urls].map((url) =>
      Object.assign(new Image(), { decoding: 'async', src: mediaUrl(url) }),
    );
    return () => {
      // Removing the attribute would cancel the download as well, but then Chromium never frees the image.
      for (const image of images) image.src = '';
    };
  }, [tasks]);
}

function SpriteTile({ url, columns, rows, column, row, tileWidth, tileHeight }: SpriteFrame) {
  return (
    <svg
      className="mv-editor-frame mv-editor-scrub-frame"
      viewBox={`0 0 ${tileWidth} ${tileHeight}`}
      aria-hidden="true"
    >
      {/* The `svg` clips the neighbouring tiles if the box's aspect ratio differs from the tile's. */}
      <svg width={tileWidth} height={tileHeight} aria-hidden="true">
        <image
          href={mediaUrl(url)}
          x={-column * tileWidth}
          y={-row * tileHeight}
          width={columns * tileWidth}
          height={rows * tileHeight}
          preserveAspectRatio="none"
        />
      </svg>
    </svg>
  );
}

/** Replaces the video until it has reached the playhead: seeking is too slow to follow a finger. */
export function ScrubFrame({ time, timeline, tasks, storyboardDisplayUrls }: ScrubFrameProps) {
  useSpritePreload(tasks);
  if (time === null) return null;
  const clip = clipAt(timeline, time);
  if (!clip) return null;

  const task = tasks.find(({ id }) => id === clip.task_id);
  const sprite = spriteFrameAt(task, clipSourceTime(clip, time - clip.start));
  if (sprite) return <SpriteTile {...sprite} />;
  const imageUrl = storyboardDisplayUrls[clip.storyboard_id];
  return imageUrl ? <img className="mv-editor-frame mv-editor-scrub-frame" src={imageUrl} alt="" /> : null;
}
