import type { ReactNode } from 'react';
import { type FeatureToggle, isNavTabEnabled, type NavTabId } from '@/services/config/featureToggles/rules';
import type { TextKey } from '@/texts/keys';
import { ArchiveIcon, MatchIcon } from './icons';
import { BOTTOM_NAV_ITEMS, type BottomNavItem } from './items';

export const visibleItems = (toggles: readonly FeatureToggle[]): BottomNavItem[] =>
  BOTTOM_NAV_ITEMS.filter((item) => isNavTabEnabled(toggles, `app_${item.id}`));

/** Pages that belong to a tab without being its target, and how the tab looks there. */
const STAND_INS: Record<string, { tab: NavTabId; label: TextKey<'common'>; icon: ReactNode }> = {
  '/soul-archive': { tab: 'my', label: 'nav.archive', icon: <ArchiveIcon /> },
  '/match': { tab: 'explore', label: 'nav.match', icon: <MatchIcon /> },
};

export interface TabAppearance {
  label: TextKey<'common'>;
  icon: ReactNode;
  isActive: boolean;
}

export function tabAppearance(item: BottomNavItem, path: string): TabAppearance {
  const standIn = STAND_INS[path];
  if (standIn?.tab === item.id) return { label: standIn.label, icon: standIn.icon, isActive: true };
  return { label: item.label, icon: item.icon, isActive: path === item.path };
}
