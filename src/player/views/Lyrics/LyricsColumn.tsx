import { type ReactNode, useLayoutEffect, useMemo, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useMusicPlayer } from '@/state/playerControls';
import { findActiveLine, parseLyrics } from '../../model/timedLyrics';
import { type Surface, usePlayerView } from '../viewContext';
import { LyricRow } from './LyricRow';
import './Lyrics.css';

const LOOKS = {
  panel: { column: 'gmp-lyric-scroll', empty: 'gmp-list-empty' },
  full: { column: 'gmp-full-lyrics', empty: 'gmp-full-empty' },
};

interface LyricsColumnProps {
  surface: Surface;
  /** Shown above lyrics without time tags. */
  untimedHint?: ReactNode;
}

/** The current track's lyrics, scrolled so that the line being sung is in the middle. */
export function LyricsColumn({ surface, untimedHint }: LyricsColumnProps) {
  const { t } = useTranslation('common');
  const { currentTime, duration, seek } = useMusicPlayer();
  const source = usePlayerView().track?.lyrics ?? '';
  const { lines, timed } = useMemo(() => parseLyrics(source), [source]);
  const column = useRef<HTMLDivElement>(null);

  const active = findActiveLine(lines, currentTime, duration);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the elapsed time is read once for each line.
  const timing = useMemo(() => active, [lines, active?.index, active?.length]);

  const rows = useMemo(
    () =>
      lines.map((line, index) => (
        <LyricRow
          key={index}
          surface={surface}
          line={line}
          isPlain={!timed}
          timing={index === timing?.index ? timing : null}
          duration={duration}
          onSeek={seek}
        />
      )),
    [lines, timed, surface, timing, duration, seek],
  );

  useLayoutEffect(() => {
    const scroller = column.current;
    const row = timing && scroller?.children[timing.index];
    if (!scroller || !(row instanceof HTMLElement)) return;
    if (surface === 'full' && timing?.index === 0) scroller.scrollTop = 0;
    else
      scroller.scrollTo({
        top: row.offsetTop - (scroller.clientHeight - row.offsetHeight) / 2,
        behavior: 'smooth',
      });
  }, [surface, timing]);

  return (
    <div key={source} ref={column} className={LOOKS[surface].column}>
      {lines.length === 0 && <div className={LOOKS[surface].empty}>{t('player.no_lyrics')}</div>}
      {lines.length > 0 && !timed && untimedHint}
      {rows}
    </div>
  );
}
