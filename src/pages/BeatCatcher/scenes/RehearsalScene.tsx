import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { useLayer } from '@/lib/react/useLayer';
import { BeatIconButton } from '../controls/BeatIcon';
import { Transport } from '../controls/Transport';
import { useCenteredRow } from '../controls/useCenteredRow';
import { playFrom } from '../game/playback';
import { leaveRehearsal } from '../game/rehearsal';
import { useGame, useGameFields } from '../game/useGame';
import { plainText } from '../model/lines';
import './RehearsalScene.css';

export function RehearsalScene() {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { lines, litLine } = useGameFields('lines', 'litLine');
  const leave = () => leaveRehearsal(game);
  useLayer(true, leave);
  return (
    <div className="beat-scene">
      <header className="beat-rehearsal-head">
        <BeatIconButton icon="close" label={t('back_to_tune')} onClick={leave} />
        <h1 className="beat-title">
          🎤 <em>{t('showtime_title')}</em>
        </h1>
        <BeatIconButton icon="replay" label={t('restart')} onClick={() => playFrom(game, 0)} />
      </header>
      <ol ref={useCenteredRow(litLine)} className="beat-rehearsal">
        {lines.map((line, index) => (
          <li
            key={index}
            className={classNames(line.section && 'is-section')}
            aria-current={index === litLine && !line.section}
          >
            {plainText(line)}
          </li>
        ))}
      </ol>
      <Transport />
    </div>
  );
}
