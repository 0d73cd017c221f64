import { useTranslation } from 'react-i18next';
import { renderEmphasis } from '../controls/renderEmphasis';
import { startAct } from '../game/scenes';
import type { Act } from '../game/state';
import { useGame, useGameFields } from '../game/useGame';
import './ActScreen.css';

export function ActScreen({ act }: { act: Act }) {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { countdown } = useGameFields('countdown');
  return (
    <div className="beat-scene beat-act">
      <p className="beat-act-roman">{t(`${act}_roman`)}</p>
      <h1 className="beat-title">{renderEmphasis(t(`${act}_title`))}</h1>
      <p>{t(`${act}_subtitle`)}</p>
      {act !== 'act1' && <p className="beat-act-objective">{renderEmphasis(t(`${act}_objective`))}</p>}
      <small>{t('tip_tap_start')}</small>
      <button type="button" className="button button--primary" onClick={() => startAct(game)}>
        {t('start')}
      </button>
      {countdown !== null && (
        <div className="beat-countdown" role="timer">
          <b key={countdown}>{countdown || 'GO'}</b>
        </div>
      )}
    </div>
  );
}
