import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import {
  AnalysisCardMenu,
  type AnalysisCardType,
} from '@/components/controls/AnalysisCardMenu/AnalysisCardMenu';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { BackIcon } from '@/components/media/BackIcon';
import { FabToast } from '@/components/overlays/FabToast/FabToast';
import { BaziGate } from '@/features/insight/BaziGate';
import { classNames } from '@/lib/dom/classNames';
import { useToast } from '@/lib/react/useToast';
import type { ChartTheme } from '@/services/insight/model/baziChart/themes';
import './chartThemes.css';
import './ChartScreen.css';

const TOAST_MS = 1800;
const CARDS: AnalysisCardType[] = ['bazi-ziping', 'bazi-mangpai', 'ziwei'];

/** The frame that both versions of the chart screen share. */
export function ChartScreen({ theme, children }: { theme: ChartTheme; children: ReactNode }) {
  const { t } = useTranslation('bazi');
  const navigate = useNavigate();
  const { toast, show } = useToast(TOAST_MS);
  const [isMenuOpen, setMenuOpen] = useState(false);

  function choose(card: AnalysisCardType): void {
    setMenuOpen(false);
    if (card === 'ziwei') show(t('ziwei_waiting'));
    else navigate(`/bazi-chat?mode=${card === 'bazi-mangpai' ? 'mangpai' : 'ziping'}&hideFab=1`);
  }

  return (
    <BaziGate>
      <main className="bazi-screen bazi-surface" data-theme={theme}>
        {children}
        <BackButton
          className="bazi-screen-back"
          data-bottom-bar
          label={t('detail_back_archive')}
          icon={<BackIcon size={20} />}
          onClick={() => navigate('/soul-archive')}
        />
        <div className={classNames('bazi-explore', isMenuOpen && 'open')}>
          <AnalysisCardMenu
            isOpen={isMenuOpen}
            include={CARDS}
            onSelect={choose}
            onClose={() => setMenuOpen(false)}
          />
          <button
            type="button"
            className="bazi-explore-button"
            aria-expanded={isMenuOpen}
            onClick={() => setMenuOpen(!isMenuOpen)}
          >
            {t('detail_deep_explore')}
          </button>
        </div>
        <FabToast toast={toast} className="bazi-screen-toast" />
      </main>
    </BaziGate>
  );
}
