import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { leaveGame } from '../game/scenes';
import { useGame, useGameFields } from '../game/useGame';
import { BeatIconButton } from './BeatIcon';
import './StageHead.css';

export function StageHead({ progress, children }: { progress: string; children?: ReactNode }) {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { score } = useGameFields('score');
  return (
    <header className="beat-head">
      <BeatIconButton icon="previous" label={t('go_back')} onClick={() => leaveGame(game)} />
      <p className="beat-figure">
        Score <b>{score}</b>
      </p>
      {children}
      <span className="beat-progress">{progress}</span>
    </header>
  );
}
