import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { BackBar } from '@/components/layout/BackBar/BackBar';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { errorText } from '@/services/api/errorText';
import { BindBand, useCodeBinding } from './BindBand';
import { CampaignPending, InvitePanel } from './InvitePanel';
import { shareInvitation } from './shareInvitation';
import { TaskRecordList } from './TaskRecordList';
import { useTaskCenter } from './useTaskCenter';
import './TaskCenterPage.css';

const TOAST_MS = 2600;

function TaskCenterInfoBand() {
  const { t } = useTranslation('taskCenter');
  return (
    <section className="task-rules">
      <small>{t('info_eyebrow')}</small>
      <h2>{t('info_title')}</h2>
      <p>{t('info_body')}</p>
    </section>
  );
}

export default function TaskCenterPage() {
  const { t } = useTranslation('taskCenter');
  const { data, error, loading, refresh } = useTaskCenter();
  const { tip, showTip } = useTip(TOAST_MS);
  const codeBinding = useCodeBinding(showTip, refresh);
  const [isSharing, setSharing] = useState(false);
  const chain = data?.overview.chains.find(({ type }) => type === 'invite');
  const binding = data?.overview.binding;

  async function inviteNow(): Promise<void> {
    if (!chain?.invite_url || !chain.invite_code) return;
    setSharing(true);
    const outcome = await shareInvitation(chain.invite_url);
    if (outcome) showTip(t(outcome));
    setSharing(false);
  }

  function content() {
    if (loading)
      return (
        <GlyphNotice glyph="✦" role="status">
          {t('loading')}
        </GlyphNotice>
      );
    if (!data) return <LoadFailed text={errorText(error, t('load_failed'))} onRetry={refresh} />;
    return (
      <>
        {chain ? (
          <InvitePanel chain={chain} inviteSharing={isSharing} onInviteNow={inviteNow} onToast={showTip} />
        ) : (
          <CampaignPending />
        )}
        <TaskRecordList detail={data.detail} />
        {binding?.can_bind && <BindBand {...codeBinding} expiresAt={binding.expires_at} />}
        <TaskCenterInfoBand />
      </>
    );
  }

  return (
    <div className="task-center-page">
      <BackBar backLabel={t('back')} title={t('title')} />
      <main className="task-center-content">{content()}</main>
      {tip}
    </div>
  );
}
