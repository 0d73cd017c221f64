import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { BeatIconButton } from '../controls/BeatIcon';
import { TimeChip } from '../controls/TimeChip';
import { PlayButton, SpeedButtons } from '../controls/Transport';
import { addTuneTap, lockLine, retapLine, stepTuneLine, togglePreview } from '../game/polishing';
import { useGame, useGameFields } from '../game/useGame';
import type { BeatLine } from '../model/lines';
import { formatLrcStamp } from '../model/lrc';
import { lockedTime, TAPS_PER_LINE } from '../model/polish';
import { starText } from '../model/scoring';
import './LinePanel.css';
import { TuneScope } from './TuneScope';

const SPEEDS = [1, 0.8, 0.6];
const TAP_DOTS = Array.from({ length: TAPS_PER_LINE }, (_, index) => index);

/** Keeps its height while empty, so that the tap button never moves under the finger. */
function Verdict() {
  const { t } = useTranslation('beatCatcher');
  const { taps, verdict } = useGameFields('taps', 'verdict');
  return (
    <div className={classNames('beat-verdict', verdict?.verdictClass)}>
      <p className="beat-tap-dots">
        {TAP_DOTS.map((dot) => (
          <i key={dot} className={classNames(dot < taps.length && 'is-lit')} />
        ))}
        {verdict && (
          <b>
            {starText(verdict.stars)} {t(verdict.labelKey)}
          </b>
        )}
      </p>
      {verdict && (
        <small>
          {t('spread')} {Math.trunc(verdict.spread * 1000)}ms · {t('final_timestamp')}{' '}
          {formatLrcStamp(lockedTime(taps))}
        </small>
      )}
    </div>
  );
}

export function LinePanel({ line }: { line: BeatLine }) {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { verdict, chain } = useGameFields('verdict', 'chain');
  const [chainAtFirst] = useState(chain);
  const tapButton = useRef<HTMLButtonElement>(null);
  const tapLabel = t(verdict ? 'retap' : 'tap');
  return (
    <section className="beat-card beat-panel" data-bottom-bar>
      <header>
        <h2>{line.text}</h2>
        {line.reason && <span className="beat-flag">⚠ {t(line.reason)}</span>}
        <TimeChip line={line} />
      </header>
      <TuneScope />
      <div className="beat-transport-row">
        <PlayButton onClick={() => togglePreview(game)} />
        <SpeedButtons speeds={SPEEDS} />
      </div>
      <Verdict />
      <button
        ref={tapButton}
        type="button"
        className={classNames('button beat-tap', !verdict && 'button--primary')}
        aria-label={tapLabel}
        onClick={() => (verdict ? retapLine(game) : addTuneTap(game))}
      >
        {tapLabel}
      </button>
      <div className="beat-panel-steps">
        <BeatIconButton icon="previous" label={t('previous_line')} onClick={() => stepTuneLine(game, -1)} />
        <button
          type="button"
          className={classNames('button', verdict && 'button--primary')}
          disabled={!verdict && !line.locked}
          onClick={() => {
            lockLine(game);
            // The next line is tapped first, and can't be locked before.
            tapButton.current?.focus({ preventScroll: true });
          }}
        >
          {t(line.locked ? 'line_done' : 'line_mark_done')}
          {chain > chainAtFirst && <i key={chain} className="beat-flash" />}
        </button>
        <BeatIconButton icon="next" label={t('next_line')} onClick={() => stepTuneLine(game, 1)} />
      </div>
    </section>
  );
}
