import { useTranslation } from 'react-i18next';
import { Slider } from '@/components/controls/Slider/Slider';
import { PauseIcon, PlayIcon } from '@/components/media/mediaIcons';
import { atOnce } from '@/lib/gestures/dragIntent';
import { clockTime as formatClock } from '@/lib/media/clockTime';
import { seek, setSpeed, togglePlay } from '../game/playback';
import { useGame, useGameFields } from '../game/useGame';
import './Transport.css';

export function PlayButton({ onClick }: { onClick: () => void }) {
  const { t } = useTranslation('beatCatcher');
  const { playing } = useGameFields('playing');
  return (
    <button type="button" className="beat-round" aria-label={t(playing ? 'pause' : 'play')} onClick={onClick}>
      {playing ? <PauseIcon /> : <PlayIcon />}
    </button>
  );
}

export function SpeedButtons({ speeds }: { speeds: number[] }) {
  const game = useGame();
  const { speed } = useGameFields('speed');
  return (
    <div className="beat-speeds">
      {speeds.map((rate) => (
        <button key={rate} type="button" aria-pressed={rate === speed} onClick={() => setSpeed(game, rate)}>
          {rate}×
        </button>
      ))}
    </div>
  );
}

export function Transport({ speeds }: { speeds?: number[] }) {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { time, duration } = useGameFields('time', 'duration');
  return (
    <div className="beat-transport" data-bottom-bar>
      <Slider
        label={t('seek')}
        value={time}
        valueText={formatClock(time)}
        min={0}
        max={duration}
        step={0.1}
        intent={atOnce}
        onChange={(seconds) => seek(game, seconds)}
      />
      <div className="beat-transport-row">
        <PlayButton onClick={() => togglePlay(game)} />
        <span className="beat-clock">
          {formatClock(time)} / {formatClock(duration)}
        </span>
        {speeds && <SpeedButtons speeds={speeds} />}
      </div>
    </div>
  );
}
