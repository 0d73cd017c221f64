/*
 * Mounts the storyboard cards in stages, so that a long list isn't rendered in one go, and gives
 * each card its image state, image address and prices.
 */
import type { MvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { useStagedCount } from '@/lib/react/useStagedCount';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { imageStateOf } from '../controls/imageState';
import { StoryboardCard } from './card/StoryboardCard';
import type { ShotPrices } from './useShotPrices';

/** One is enough: a card is nearly as tall as a phone's screen. */
const CARDS_PER_FRAME = 1;

interface StoryboardCardsProps {
  storyboards: MvStoryboard[];
  images: MvProxiedImages;
  prices: ShotPrices;
}

export function StoryboardCards({ storyboards, images, prices }: StoryboardCardsProps) {
  // The slice starts at the front, so a card's position equals its index in the full list. Keys
  // are storyboard ids, which keeps a card mounted when an answer replaces its content.
  const count = useStagedCount(storyboards.length, CARDS_PER_FRAME);
  return storyboards
    .slice(0, count)
    .map((storyboard, position) => (
      <StoryboardCard
        key={storyboard.id}
        storyboard={storyboard}
        position={position}
        imageState={imageStateOf(storyboard, images)}
        imageUrl={images.displayUrls[storyboard.id]}
        prices={prices}
        onReloadImage={images.retry}
      />
    ));
}
