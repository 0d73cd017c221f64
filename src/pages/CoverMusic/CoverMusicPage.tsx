import { useTranslation } from 'react-i18next';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { Choices } from '@/features/generation/Choices';
import { BackWithVault } from '@/features/vault/BackWithVault';
import { useBottomNavHeight } from '@/lib/react/useBottomNavHeight';
import { CoverPanel } from './cover/screen/CoverPanel';
import { useCoverVisit } from './cover/store/hooks';
import { PageHeader } from './layout/PageHeader';
import { RegionEditPanel } from './region/RegionEditPanel';
import { SingleTrackPanel } from './track/SingleTrackPanel';
import { TABS, useStoredTab } from './useStoredTab';
import { useUserId } from './useUserId';
import './CoverMusicPage.css';

const BOTTOM_BAR_PX = 64;
const PANELS = { cover: CoverPanel, region: RegionEditPanel, track: SingleTrackPanel };

export default function CoverMusicPage() {
  const { t } = useTranslation('coverMusic');
  const [tab, setTab] = useStoredTab(useUserId());
  const Panel = PANELS[tab];
  useCoverVisit();
  useBottomNavHeight(BOTTOM_BAR_PX);

  return (
    <main className="cm-page">
      <PageHeader />
      <Choices
        kind="tabs"
        label={t('tabs_aria')}
        value={tab}
        options={TABS.map((value) => ({ value, label: t(`tab_${value}`) }))}
        onChange={setTab}
      />
      <div className="cm-panel" role="tabpanel" aria-label={t(`tab_${tab}`)}>
        <Panel />
      </div>
      <AiContentLabel kind="synthesized" notice="music_generated" plain className="cm-ai-notice" />
      <BackWithVault accent="blue" />
    </main>
  );
}
