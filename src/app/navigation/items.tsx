import type { ReactNode } from 'react';
import type { NavTabId } from '@/services/config/featureToggles/rules';
import type { TextKey } from '@/texts/keys';
import {
  CirclesIcon,
  EditionIcon,
  ExploreIcon,
  GrowIcon,
  GuardianIcon,
  InspirationIcon,
  MatchIcon,
  MusicIcon,
  MyIcon,
} from './icons';

export interface BottomNavItem {
  id: NavTabId;
  label: TextKey<'common'>;
  path: string;
  icon: ReactNode;
}

/** The tabs in display order. The feature toggle of each is called "app_" and its id. */
export const BOTTOM_NAV_ITEMS: readonly BottomNavItem[] = [
  { id: 'inspiration', label: 'nav.inspiration', path: '/inspiration', icon: <InspirationIcon /> },
  { id: 'explore', label: 'nav.explore', path: '/explore', icon: <ExploreIcon /> },
  { id: 'music', label: 'nav.music', path: '/music-mv', icon: <MusicIcon /> },
  { id: 'edition', label: 'nav.edition', path: '/discover-v2', icon: <EditionIcon /> },
  { id: 'guardian', label: 'nav.guardian', path: '/guardian', icon: <GuardianIcon /> },
  { id: 'circles', label: 'nav.circles', path: '/circles', icon: <CirclesIcon /> },
  { id: 'match', label: 'nav.match', path: '/match', icon: <MatchIcon /> },
  { id: 'my', label: 'nav.my', path: '/my', icon: <MyIcon /> },
  { id: 'grow', label: 'nav.grow', path: '/grow', icon: <GrowIcon /> },
];

/** The navigation shows on these paths and below them. */
const BOTTOM_NAV_PATHS: readonly string[] = [
  '/guardian',
  '/explore',
  '/music-mv',
  '/inspiration',
  '/discover-v2',
  '/circles',
  '/match',
  '/my',
  '/soul-archive',
  '/grow',
];

/** On these paths the bar's background extends into the bottom safe area. */
export const BOTTOM_NAV_SAFE_BG_PATHS: readonly string[] = [
  '/guardian',
  '/music-mv',
  '/inspiration',
  '/discover-v2',
  '/my',
];

export const showsBottomNav = (path: string): boolean =>
  BOTTOM_NAV_PATHS.some((shown) => path === shown || path.startsWith(`${shown}/`));
