/*
 * Shows the crystal button and the menu of analysis cards it opens, provided the feature is
 * switched on. Choosing a card closes the menu and then either goes to the page of that card or
 * passes a tip to onTip. Whether the menu is open is kept here and shared by the button and the
 * menu.
 */
import { memo, useState } from 'react';
import { useNavigate } from 'react-router';
import {
  AnalysisCardMenu,
  type AnalysisCardType,
} from '@/components/controls/AnalysisCardMenu/AnalysisCardMenu';
import { classNames } from '@/lib/dom/classNames';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { loadFeatureTogglesCached } from '@/services/config/featureToggles/cache';
import { isFeatureEnabled } from '@/services/config/featureToggles/rules';
import { SoulCrystalFab } from '../SoulCrystalFab/SoulCrystalFab';
import './CrystalMenu.css';

/**
 * A card without a path here has no page to open; choosing it gives a tip instead.
 */
const CARD_PATHS: Partial<Record<AnalysisCardType, string>> = {
  mbti: '/mbti-chat',
  'bazi-ziping': '/bazi-chat?mode=ziping',
  'bazi-mangpai': '/bazi-chat?mode=mangpai',
  guardian: '/guardian',
};

export interface CrystalMenuProps {
  /** The card of the current page, which isn't shown. */
  current: AnalysisCardType;
  ziweiTip: string;
  comingSoonTip: string;
  onTip: (message: string) => void;
}

/**
 * Matches by prefix, so it covers both 'bazi-ziping' and 'bazi-mangpai'.
 */
const isBazi = (card: AnalysisCardType): boolean => card.startsWith('bazi-');

/** The crystal and its cards, which open the chats with the other roles. */
export const CrystalMenu = memo(function CrystalMenu({
  current,
  ziweiTip,
  comingSoonTip,
  onTip,
}: CrystalMenuProps) {
  const navigate = useNavigate();
  const [isOpen, setOpen] = useState(false);
  // Until the toggles are loaded, nothing is shown. The return comes after the hooks, because
  // React needs the same hooks in each render.
  const { data: toggles } = useLatestLoad('toggles', loadFeatureTogglesCached);
  if (!toggles || !isFeatureEnabled(toggles, 'app_multi_role_analysis')) return null;

  // Going from 'bazi-ziping' to 'bazi-mangpai' replaces the history entry; going from 'mbti' to
  // either of them adds one.
  function navigateByCard(card: AnalysisCardType): void {
    setOpen(false);
    const path = CARD_PATHS[card];
    // The two Bazi schools are modes of one page, so switching between them adds no history entry.
    if (path) navigate(path, { replace: isBazi(current) && isBazi(card) });
    else onTip(card === 'ziwei' ? ziweiTip : comingSoonTip);
  }

  return (
    <div className={classNames('crystal-menu', isOpen && 'open')} data-bottom-bar>
      <AnalysisCardMenu
        isOpen={isOpen}
        exclude={[current]}
        onSelect={navigateByCard}
        onClose={() => setOpen(false)}
      />
      <SoulCrystalFab isOpen={isOpen} onClick={() => setOpen(!isOpen)} />
    </div>
  );
});
