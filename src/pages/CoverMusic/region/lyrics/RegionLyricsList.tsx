import { useEffect, useMemo, useRef } from 'react';
import type { AudioRange } from '@/components/audio/AudioRangeWaveform/range';
import { clockTime } from '@/lib/media/clockTime';
import type { TimedLyricLine } from '@/services/music/songLyrics';
import { LyricRow } from './LyricRow';
import { currentLyricIndex, parseLyricLines } from './lyricLines';
import { buildLyricWindows, windowsInRange } from './lyricWindows';
import { endAtIntro, endAtLine, startAtIntro, startAtLine } from './markers';
import './RegionLyricsList.css';

const INTRO_TOLERANCE_SECONDS = 0.05;
const SONG_START_SECONDS = 0.01;

type Label = 'title' | 'sourceNote' | 'intro' | 'noLyrics' | 'timelineRequired' | 'markStart' | 'markEnd';

interface RegionLyricsListProps {
  lyrics?: string;
  timedLyrics?: TimedLyricLine[];
  range: AudioRange;
  currentTime: number;
  minRangeSeconds: number;
  onRangeChange: (range: AudioRange) => void;
  labels: Record<Label, string>;
}

const spanText = (start: number, end: number): string => `${clockTime(start)} - ${clockTime(end)}`;

/** Scrolls only the list: `scrollIntoView` would move the page too. */
function centerCurrentRow(list: HTMLElement | null): void {
  const row = list?.querySelector<HTMLElement>('[aria-current="true"]');
  if (!list || !row) return;
  list.scrollTo({ top: row.offsetTop - (list.clientHeight - row.offsetHeight) / 2, behavior: 'smooth' });
}

/** A song's lines, each with markers that start or end the range there. */
export function RegionLyricsList({
  lyrics,
  timedLyrics,
  range,
  currentTime,
  minRangeSeconds,
  onRangeChange,
  labels,
}: RegionLyricsListProps) {
  const list = useRef<HTMLOListElement>(null);
  const { lines, timed } = useMemo(() => parseLyricLines(lyrics, timedLyrics), [lyrics, timedLyrics]);
  const windows = useMemo(
    () => (timed && range.duration > 0 ? buildLyricWindows(lines, range.duration) : []),
    [lines, timed, range.duration],
  );
  const selection = windowsInRange(windows, range.start, range.end);
  const currentIndex = currentLyricIndex(lines, currentTime);
  const introEnd = windows[0]?.start ?? lines[0]?.time ?? 0;
  const isIntroSelected = range.start < introEnd && range.end > 0;
  const common = { labels, onRangeChange };

  useEffect(() => {
    if (currentIndex >= 0) centerCurrentRow(list.current);
  }, [currentIndex]);

  return (
    <div className="region-lyrics">
      <header>
        <h3>{labels.title}</h3>
        {windows.length > 0 && <span>{spanText(range.start, range.end)}</span>}
      </header>
      <small>{labels.sourceNote}</small>
      {!timed && <p>{lines.length > 0 ? labels.timelineRequired : labels.noLyrics}</p>}
      {lines.length > 0 && (
        <ol ref={list}>
          {introEnd > INTRO_TOLERANCE_SECONDS && (
            <LyricRow
              {...common}
              text={labels.intro}
              detail={spanText(0, introEnd)}
              isSelected={isIntroSelected}
              isCurrent={currentTime < introEnd}
              start={{
                isActive: isIntroSelected && range.start < SONG_START_SECONDS,
                target: startAtIntro(range, minRangeSeconds),
              }}
              end={{
                isActive: isIntroSelected && Math.abs(range.end - introEnd) <= INTRO_TOLERANCE_SECONDS,
                target: endAtIntro(introEnd, range, minRangeSeconds),
              }}
            />
          )}
          {lines.map(({ text }, index) => (
            <LyricRow
              key={index}
              {...common}
              text={text}
              isSelected={selection.includes(index)}
              isCurrent={index === currentIndex}
              start={{
                isActive: index === selection[0],
                target: startAtLine(windows, index, range, minRangeSeconds),
              }}
              end={{
                isActive: index === selection.at(-1),
                target: endAtLine(windows[index], range, minRangeSeconds),
              }}
            />
          ))}
        </ol>
      )}
    </div>
  );
}
