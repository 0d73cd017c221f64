import { useTranslation } from 'react-i18next';
import { useNavigate, useParams } from 'react-router';
import { CornerBackButton } from '@/components/controls/CornerButton/CornerButton';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { useTimeout } from '@/lib/react/useTimeout';
import { fetchCircle, fetchCircleMembership, hasJoinRequest } from '@/services/social/circles';
import { useAuth } from '@/state/auth';
import { CircleShowcase } from './CircleShowcase';
import './CircleDetail.css';

/** Includes the fade-in. */
const TOAST_MS = 2450;
const LEAVE_MISSING_AFTER_MS = 1500;

const logFailure = logAndRethrow('加载圈子失败:');

/** A circle's page for people who haven't joined it. */
export default function CircleDetail() {
  const { t } = useTranslation('circles');
  const navigate = useNavigate();
  const { circleId = '' } = useParams();
  const profileId = useAuth().profile?.id;
  const { tip, showTip } = useTip(TOAST_MS);

  const { data, error, loading, reload, setData } = useLatestLoad(
    profileId ? `${circleId}:${profileId}` : null,
    async (signal) => {
      const circle = await fetchCircle(circleId).catch(logFailure);
      if (!circle) {
        if (!signal.aborted) showTip(t('detail_not_exist'));
        return { circle, isMember: false, hasKnocked: false };
      }
      const [{ isMember }, hasKnocked] = await Promise.all([
        fetchCircleMembership(circleId, profileId!),
        hasJoinRequest(circleId, profileId!),
      ]).catch(logFailure);
      return { circle, isMember, hasKnocked };
    },
  );
  // A knock may have been answered meanwhile.
  useRetryOnWake(data?.hasKnocked ?? false, reload);
  useTimeout(data?.circle === null, LEAVE_MISSING_AFTER_MS, () => navigate('/circles', { replace: true }));

  return (
    <main className="circle-detail">
      {data?.circle ? (
        <CircleShowcase
          circle={data.circle}
          standing={data.isMember ? 'member' : data.hasKnocked ? 'knocked' : 'visitor'}
          onKnocked={() => {
            setData((old) => old && { ...old, hasKnocked: true });
            void reload();
          }}
          onFailure={showTip}
        />
      ) : error ? (
        <LoadFailed text={t('detail_load_failed')} onRetry={reload} />
      ) : (
        <GlyphNotice>{t(loading || !profileId ? 'loading' : 'detail_not_exist')}</GlyphNotice>
      )}
      <CornerBackButton label={t('back_to_circles')} fallback="/circles" />
      {tip}
    </main>
  );
}
