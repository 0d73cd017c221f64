import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { AppHeader } from '@/components/layout/AppHeader/AppHeader';
import { FabToast } from '@/components/overlays/FabToast/FabToast';
import { useToast } from '@/lib/react/useToast';
import { DiscoverMarquee } from './DiscoverMarquee';
import { DiscoverStarCanvas } from './DiscoverStarCanvas';
import { DiscoverVault } from './DiscoverVault';
import { DiscoverModules } from './modules/DiscoverModules';
import { dampedPageScroll, lockDocumentScroll } from './scrolling';
import { useDiscoverBootstrap } from './useDiscoverBootstrap';
import './DiscoverV2.css';

const TOAST_MS = 1800;

export default function DiscoverV2() {
  const { t } = useTranslation('discover');
  const page = useRef<HTMLElement>(null);
  const { toast, show: showPageToast } = useToast(TOAST_MS);
  useDiscoverBootstrap();

  useEffect(() => lockDocumentScroll(), []);
  useEffect(() => dampedPageScroll(page.current!), []);

  return (
    <div className="dv2-app-shell">
      <div className="dv2-background" />
      <DiscoverStarCanvas />
      <div className="dv2-grain" />
      <FabToast toast={toast} />
      <div className="dv2-masthead">
        <AppHeader excludeThemes={['light']} />
        <DiscoverMarquee texts={[t('marquee_1'), t('marquee_2'), t('marquee_3')]} />
      </div>
      <main ref={page} className="dv2-page">
        <DiscoverModules showPageToast={showPageToast} />
        <DiscoverVault />
      </main>
    </div>
  );
}
