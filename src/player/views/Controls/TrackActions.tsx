import { useTranslation } from 'react-i18next';
import { HeartIcon, StarIcon } from '@/components/media/markIcons';
import { classNames } from '@/lib/dom/classNames';
import { useMusicPlayerControls } from '@/state/playerControls';
import { AudioEffectButton } from '../AudioEffectButton/AudioEffectButton';
import { type Surface, usePlayerView } from '../viewContext';
import { tellFailedLike } from './tellFailedLike';

const VARIANTS = {
  panel: {
    row: 'gmp-panel-actions',
    effect: '',
    collect: 'gmp-panel-collect',
    like: 'gmp-panel-like',
    iconPx: 19,
  },
  full: {
    row: 'gmp-full-actions',
    effect: 'gmp-full-effect',
    collect: 'gmp-full-collect',
    like: 'gmp-full-like',
    iconPx: 23,
  },
};

/** Audio effect, collect and like, for the loaded track. */
export function TrackActions({ surface }: { surface: Surface }) {
  const { t } = useTranslation('common');
  const { track, isLiked, toggleLike } = useMusicPlayerControls();
  const { collected, canToggle, toggleCollect } = usePlayerView().collect;
  const variant = VARIANTS[surface];
  const collectLabel = t(collected ? 'player.uncollect' : 'player.collect');
  const likeLabel = t(isLiked ? 'player.unlike' : 'player.like');

  return (
    <div className={variant.row}>
      <AudioEffectButton className={variant.effect} disabled={!track} assemblyKey="effect" />
      <button
        type="button"
        className={classNames('gmp-mark', variant.collect, collected && 'active')}
        aria-label={collectLabel}
        title={collectLabel}
        data-assembly="collect"
        disabled={!track || !canToggle}
        onClick={toggleCollect}
      >
        <StarIcon filled={collected} size={variant.iconPx} />
      </button>
      <button
        type="button"
        className={classNames('gmp-mark', variant.like, isLiked && 'active')}
        aria-label={likeLabel}
        title={likeLabel}
        data-assembly="like"
        disabled={!track}
        onClick={() => void tellFailedLike(toggleLike())}
      >
        <HeartIcon filled={isLiked} size={variant.iconPx} />
      </button>
    </div>
  );
}
