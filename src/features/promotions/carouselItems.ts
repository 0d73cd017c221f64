import type { PlatformAdItem } from '@/services/config/platformAds';

/** Older servers don't send a component key, so these slides are recognised by title and link. */
const COMPONENT_SLIDES = [
  { key: 'music_journey', title: '音乐之旅', link: '/music-journey' },
  { key: 'invitation_reward', title: '邀请奖励', link: '/task-center' },
] as const;

const [JOURNEY_SLIDE] = COMPONENT_SLIDES;

export const carouselComponentOf = (item: PlatformAdItem) =>
  COMPONENT_SLIDES.find(
    ({ key, title, link }) => item.component_key === key || (item.title === title && item.link_url === link),
  )?.key;

const isCarouselComponentItem = (item: PlatformAdItem): boolean => carouselComponentOf(item) !== undefined;

export const filterCarouselItems = (
  items: readonly PlatformAdItem[],
  journeyEnabled: boolean,
): PlatformAdItem[] =>
  items
    .filter((item) => isCarouselComponentItem(item) || item.image_url)
    .filter((item) => journeyEnabled || item.title !== JOURNEY_SLIDE.title)
    .sort((one, other) => one.sort_order - other.sort_order);

const fingerprint = (items: readonly PlatformAdItem[]): string =>
  JSON.stringify(items.map((item) => ({ ...item, image_url: item.image_url.split('?')[0] })));

/** An image URL that only has a new signature doesn't count as a change. */
export const sameCarouselItems = (
  one: readonly PlatformAdItem[],
  other: readonly PlatformAdItem[],
): boolean => fingerprint(one) === fingerprint(other);
