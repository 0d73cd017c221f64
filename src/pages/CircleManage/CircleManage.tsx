/*
 * Lays out a circle's management page: a head with a way back, then a notice while loading or
 * after a failure, or else one of three tabs. Management calls useCircleManagement once and passes
 * the whole result to the open panel, so unsaved texts and running work outlive a change of tabs.
 * Both ways of leaving that are set up here share one function, which takes unsaved texts into
 * account.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link, useParams } from 'react-router';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { usePageBack } from '@/components/layout/usePageBack';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { useLayer } from '@/lib/react/useLayer';
import { useAuth } from '@/state/auth';
import { AppearanceTab } from './AppearanceTab';
import { InfoTab } from './InfoTab';
import { MembersTab } from './MembersTab';
import { useCircleManagement } from './useCircleManagement';
import './CircleManage.css';

/**
 * The keys are also the ids of the tabs and the type of the tab state. Each panel is rendered with
 * management as its only prop, so a new one must need nothing else.
 */
const PANELS = { members: MembersTab, appearance: AppearanceTab, info: InfoTab };

/** Only the pathfinder stays on this page; the server checks every change again. */
export default function CircleManage() {
  const { t } = useTranslation('circles');
  const { circleId } = useParams();
  const profileId = useAuth().profile?.id;
  // Management needs both ids as strings, so this notice stands until the profile has arrived.
  if (!circleId || !profileId) return <GlyphNotice role="status">{t('loading')}</GlyphNotice>;
  // The key mounts a fresh Management when the circle or the account changes, so that texts,
  // notices and the open tab of one can't carry over to the other.
  return <Management key={`${circleId}:${profileId}`} circleId={circleId} profileId={profileId} />;
}

function Management({ circleId, profileId }: { circleId: string; profileId: string }) {
  const { t } = useTranslation('circles');
  const management = useCircleManagement(circleId, profileId);
  const { circle, notice } = management;
  const [tab, setTab] = useState<keyof typeof PANELS>('members');
  const Panel = PANELS[tab];
  const home = `/circle/${circleId}/home`;
  const goBack = usePageBack(home);
  const [leave, discardQuestion] = useDiscardQuestion(management.hasEdits, () => {
    management.discardEdits();
    goBack();
  });
  // The layer is active only while there are edits, and gets the same leave as the link in the
  // head.
  useLayer(management.hasEdits, leave);

  return (
    <main>
      <header className="circle-manage-head">
        <Link
          to={home}
          onClick={(event) => {
            // The link keeps its address, but a click must not navigate by itself, or the unsaved
            // texts would be lost without a question.
            event.preventDefault();
            leave();
          }}
        >
          {t('manage_back')}
        </Link>
        <h1>{t('manage_title')}</h1>
        {circle && (
          <p>
            {t('manage_subtitle_prefix')}
            {circle.name}
          </p>
        )}
      </header>
      {management.loading && <GlyphNotice role="status">{t('loading')}</GlyphNotice>}
      {management.hasFailed && <LoadFailed text={t('manage_load_failed_msg')} onRetry={management.reload} />}
      {circle && !management.loading && !management.hasFailed && (
        <>
          <UnderlineTabs
            tabs={[
              { id: 'members', label: t('manage_tab_members'), badge: management.requests.length > 0 },
              { id: 'appearance', label: t('manage_tab_appearance') },
              { id: 'info', label: t('manage_tab_info') },
            ]}
            active={tab}
            onSelect={setTab}
          />
          <div className="circle-manage-panel" role="tabpanel">
            <Panel management={management} />
          </div>
        </>
      )}
      {discardQuestion}
      {notice && <NoticeDialog open {...notice} onClose={management.closeNotice} />}
    </main>
  );
}
