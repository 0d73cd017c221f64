import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { BeatIcon } from '../controls/BeatIcon';
import { StageHead } from '../controls/StageHead';
import { Transport } from '../controls/Transport';
import { catchLine, replayLine, undoCatch } from '../game/catching';
import { enterPolish } from '../game/scenes';
import { useGame, useGameFields, useGameValue } from '../game/useGame';
import { comboMultiplier, isHyped } from '../model/scoring';
import './CatchScene.css';
import { CatchStage } from './CatchStage';

const SPEEDS = [0.6, 0.8, 1];

function EnergyBar() {
  const { t } = useTranslation('beatCatcher');
  const { energy } = useGameFields('energy');
  return (
    <div className={classNames('beat-energy', isHyped(energy) && 'is-hyped')}>
      {t('energy_tag')}
      <span className="beat-gauge">
        <i style={{ width: `${energy}%` }} />
      </span>
      <b>HYPE</b>
    </div>
  );
}

function CatchButton() {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { playing } = useGameFields('playing');
  const line = useGameValue(({ lines, current }) => lines[current]);
  const lastCatch = useGameValue(({ floatingPoints }) => floatingPoints.at(-1)?.id);
  return (
    <button
      type="button"
      className={classNames('beat-catch', !line && 'is-done')}
      disabled={line && !playing}
      aria-label={line ? undefined : t('to_tune')}
      onClick={() => (line ? catchLine(game) : enterPolish(game))}
    >
      {line ? t(line.section ? 'skip' : 'catch') : t('to_tune')}
      {lastCatch && <i key={lastCatch} className="beat-flash" />}
    </button>
  );
}

export function CatchScene() {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { lines, current, combo } = useGameFields('lines', 'current', 'combo');
  const multiplier = comboMultiplier(combo);
  return (
    <div className="beat-scene">
      <StageHead progress={`${Math.min(current + 1, lines.length)}/${lines.length}`}>
        <p key={combo} className="beat-figure beat-combo">
          Combo <b>{multiplier > 1 ? `${combo} ×${multiplier}` : combo}</b>
        </p>
      </StageHead>
      <EnergyBar />
      <CatchStage />
      <p className="beat-catch-guide">{t('catch_edit_guide')}</p>
      <footer className="beat-catch-controls" data-bottom-bar>
        <Transport speeds={SPEEDS} />
        <div className="beat-dock">
          <button type="button" className="beat-dock-side" onClick={() => undoCatch(game)}>
            <BeatIcon name="undo" />
            {t('catch_undo')}
          </button>
          <CatchButton />
          <button type="button" className="beat-dock-side" onClick={() => replayLine(game)}>
            <BeatIcon name="replay" />
            {t('catch_replay')}
          </button>
        </div>
      </footer>
    </div>
  );
}
