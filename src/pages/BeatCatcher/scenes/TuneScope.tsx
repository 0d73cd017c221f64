import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { everyFrame } from '@/lib/async/frames';
import { useGame, useGameFields } from '../game/useGame';
import { type TuneWindow, tuneWindow, windowPercent } from '../model/polish';
import './TuneScope.css';

/** As wide as the scope, so that a transform in percent moves it without measuring or rendering. */
function Playhead({ loop }: { loop: TuneWindow }) {
  const { audio } = useGame();
  const head = useRef<HTMLElement>(null);
  useEffect(
    () =>
      everyFrame(() =>
        head.current?.style.setProperty('transform', `translateX(${windowPercent(loop, audio.currentTime)})`),
      ),
    [audio, loop],
  );
  return <i ref={head} className="beat-scope-head" />;
}

export function TuneScope() {
  const { t } = useTranslation('beatCatcher');
  const { lines, selection, loop, taps, playing } = useGameFields(
    'lines',
    'selection',
    'loop',
    'taps',
    'playing',
  );
  const shown = loop ?? tuneWindow(lines, selection, 0);
  const captured = lines[selection]?.captureTime ?? null;
  return (
    <div className="beat-scope">
      {captured !== null && (
        <span className="beat-scope-downbeat" style={{ left: windowPercent(shown, captured) }}>
          {t('downbeat')}
        </span>
      )}
      {taps.map((tap, index) => (
        <i key={index} className="beat-scope-tap" style={{ left: windowPercent(shown, tap) }} />
      ))}
      {taps.length > 0 && <i key={`flash-${taps.length}`} className="beat-flash" />}
      {loop && playing && <Playhead loop={loop} />}
      <small>{t('tune_scope_hint')}</small>
    </div>
  );
}
