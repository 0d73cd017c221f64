/*
 * Renders one line of the lyrics, which can be clicked to seek when it has a time. While the line
 * is sung, the row measures its text against its box and, if `lyricMarquee` returns a marquee,
 * passes the distance, duration and delay to the style sheet as custom properties.
 */
import { type CSSProperties, memo, useLayoutEffect, useRef, useState } from 'react';
import { classNames } from '@/lib/dom/classNames';
import { type ActiveLine, type LyricLine, lyricMarquee, type Marquee } from '../../model/timedLyrics';
import type { Surface } from '../viewContext';

interface LyricRowProps {
  surface: Surface;
  line: LyricLine;
  isPlain: boolean;
  /** Set only while this line is being sung. */
  timing: ActiveLine | null;
  /** The song's duration in seconds; 0 while unknown. */
  duration: number;
  /**
   * Takes a share of the song, not seconds: a line at 30 s in a song of 120 s gives 0.25. With an
   * unknown duration of 0 the click is ignored, which avoids a division by zero.
   */
  onSeek(fraction: number): void;
}

const marqueeStyle = ({ distancePx, durationSeconds, delaySeconds }: Marquee) =>
  ({
    '--gmp-lyric-marquee-distance': `${distancePx}px`,
    '--gmp-lyric-marquee-duration': `${durationSeconds}s`,
    '--gmp-lyric-marquee-delay': `${delaySeconds}s`,
  }) as CSSProperties;

/** Uses layout widths, since the row's scale is in transition when it is measured. */
const measureLyricMarquee = (inner: HTMLElement, timing: ActiveLine): Marquee | null =>
  lyricMarquee(inner.offsetWidth, inner.parentElement!.clientWidth, timing);

/**
 * `memo` skips the render while the props are the same objects, so a parent that passes a new
 * `onSeek` or `timing` each time renders the row again.
 */
export const LyricRow = memo(function LyricRow(props: LyricRowProps) {
  const { surface, line, isPlain, timing, duration, onSeek } = props;
  const { time } = line;
  const inner = useRef<HTMLSpanElement>(null);
  const [marquee, setMarquee] = useState<Marquee | null>(null);

  // Measures after the text is in the DOM but before the paint, so the marquee's classes are there
  // from the first visible frame. When `timing` returns to null, the marquee is cleared.
  useLayoutEffect(() => setMarquee(timing && measureLyricMarquee(inner.current!, timing)), [timing]);

  // Shared by the two elements below, so a line looks the same as a plain `span` without a time
  // and as a `button` with one. The inner span carries the ref because its width is that of the
  // text, while its parent's is that of the visible box.
  const clip = {
    className: classNames(
      'gmp-lyric-text-clip',
      surface === 'full' && 'gmp-full-lyric-text',
      marquee && 'is-marquee',
    ),
    style: marquee ? marqueeStyle(marquee) : undefined,
    children: (
      <span ref={inner} className="gmp-lyric-text-inner">
        {line.text}
      </span>
    ),
  };

  return (
    <p
      className={classNames(
        surface === 'panel' && 'gmp-lyric-line',
        timing && 'active',
        isPlain && 'plain',
        marquee && 'marquee',
      )}
    >
      {time === null ? (
        <span {...clip} />
      ) : (
        <button type="button" {...clip} onClick={() => duration > 0 && onSeek(time / duration)} />
      )}
    </p>
  );
});
