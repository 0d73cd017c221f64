import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { AppHeader } from '@/components/layout/AppHeader/AppHeader';
import { FabToast } from '@/components/overlays/FabToast/FabToast';
import { DiscoverCarousel } from '@/features/promotions/DiscoverCarousel';
import { GlobalSidebar } from '@/features/settings/GlobalSidebar';
import { useToast } from '@/lib/react/useToast';
import { isFeatureEnabled } from '@/services/config/featureToggles/rules';
import { useAuth } from '@/state/auth';
import { AboutDialog } from './about/AboutDialog';
import { UpdateDialog } from './about/UpdateDialog';
import { useAboutSheet } from './about/useAboutSheet';
import { useAppUpdate } from './about/useAppUpdate';
import { DiscoverMarquee } from './DiscoverMarquee';
import { DiscoverStarCanvas } from './DiscoverStarCanvas';
import { DiscoverVault } from './DiscoverVault';
import { DiscoverModules } from './modules/DiscoverModules';
import { dampedWheelScroll, keepPlace, lockDocumentScroll } from './scrolling';
import { useDiscoverBootstrap } from './useDiscoverBootstrap';
import './DiscoverV2.css';

const TOAST_MS = 1800;

export default function DiscoverV2() {
  const { t } = useTranslation('discover');
  const page = useRef<HTMLElement>(null);
  const { toast, show: showPageToast } = useToast(TOAST_MS);
  const [isSidebarOpen, setSidebarOpen] = useState(false);
  const snapshot = useDiscoverBootstrap();
  const userId = useAuth().user?.id ?? '';
  const about = useAboutSheet();
  const update = useAppUpdate(showPageToast);
  const hidesJourney = snapshot !== null && isFeatureEnabled(snapshot.featureToggles, 'app_feature_02');

  useEffect(() => lockDocumentScroll(), []);
  useEffect(() => dampedWheelScroll(page.current!), []);
  useLayoutEffect(() => keepPlace(page.current!, userId), [userId]);

  return (
    <div className="dv2-app-shell">
      <div className="dv2-background" />
      <DiscoverStarCanvas />
      <div className="dv2-grain" />
      <GlobalSidebar
        isOpen={isSidebarOpen}
        onClose={() => setSidebarOpen(false)}
        onAbout={about.open}
        showInvitation
      />
      <FabToast toast={toast} />
      <AboutDialog about={about} update={update} />
      <UpdateDialog update={update} />
      <div className="dv2-masthead">
        <AppHeader excludeThemes={['light']} onSettingsClick={() => setSidebarOpen(true)} />
        <DiscoverMarquee texts={[t('marquee_1'), t('marquee_2'), t('marquee_3')]} />
      </div>
      <main ref={page} className="dv2-page">
        <DiscoverCarousel journeyEnabled={!hidesJourney} />
        <DiscoverModules showPageToast={showPageToast} />
        <DiscoverVault />
      </main>
    </div>
  );
}
