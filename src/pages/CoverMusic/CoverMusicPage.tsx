/*
 * Puts three music tools on one page as tabs. The stored tab is the only state held here: it
 * selects the component from PANELS, marks the chosen tab and names the panel for screen readers.
 */
import { useTranslation } from 'react-i18next';
import { ToolPage } from '@/features/audioTools/ToolPage';
import { Choices } from '@/features/generation/Choices';
import { useBottomNavHeight } from '@/lib/react/useBottomNavHeight';
import { CoverPanel } from './cover/screen/CoverPanel';
import { useCoverVisit } from './cover/store/hooks';
import { LanguageToggle } from './layout/LanguageToggle';
import { RegionEditPanel } from './region/RegionEditPanel';
import { SingleTrackPanel } from './track/SingleTrackPanel';
import { TABS, useStoredTab } from './useStoredTab';
import { useUserId } from './useUserId';
import './CoverMusicPage.css';

const BOTTOM_BAR_PX = 64;
/**
 * The keys are the tab values, so a new entry in TABS needs a panel here and a text under its tab_
 * key.
 */
const PANELS = { cover: CoverPanel, region: RegionEditPanel, track: SingleTrackPanel };

/**
 * Each dash pattern is about one turn long: 60 + 8 + 5 + 8 = 81 on a circumference of 81.7, and 38
 * + 12 = 50 on 50.3.
 */
const RING_EMBLEM = (
  <svg viewBox="0 0 28 28" fill="none" aria-hidden="true">
    <circle cx="14" cy="14" r="13" strokeDasharray="60 8 5 8" opacity="0.5" />
    <circle cx="14" cy="14" r="8" strokeDasharray="38 12" />
    <circle cx="14" cy="14" r="1" strokeWidth="2" />
  </svg>
);

export default function CoverMusicPage() {
  const { t } = useTranslation('coverMusic');
  const [tab, setTab] = useStoredTab(useUserId());
  // JSX needs the capital letter to treat this as a component. Another tab means another component
  // type, so React unmounts the old panel and its local state is lost.
  const Panel = PANELS[tab];
  // Called by the page and not by the cover panel, so it runs whichever tab is open.
  useCoverVisit();
  useBottomNavHeight(BOTTOM_BAR_PX);

  return (
    <ToolPage
      title={
        <span>
          {t('page_title')} <span className="cm-title-accent">{t('page_title_sub')}</span>
        </span>
      }
      emblem={RING_EMBLEM}
      subtitle={t('page_title_en')}
      headerAction={<LanguageToggle />}
      contentKind="synthesized"
      accent="blue"
    >
      <div className="cm-tabs">
        <Choices
          kind="tabs"
          label={t('tabs_aria')}
          value={tab}
          options={TABS.map((value) => ({ value, label: t(`tab_${value}`) }))}
          onChange={setTab}
        />
      </div>
      <div className="cm-panel" role="tabpanel" aria-label={t(`tab_${tab}`)}>
        <Panel />
      </div>
    </ToolPage>
  );
}
