import { useTranslation } from 'react-i18next';
import { useNavigate, useParams } from 'react-router';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useTimeout } from '@/lib/react/useTimeout';
import { fetchCircle, fetchCircleMembership } from '@/services/social/circles';
import { useAuth } from '@/state/auth';
import { CircleShowcase } from './CircleShowcase';
import './CircleDetail.css';

/** Its fade-in included. */
const TOAST_MS = 2450;
const LEAVE_MISSING_AFTER_MS = 1500;

/** What somebody sees of a circle before joining it. */
export default function CircleDetail() {
  const { t } = useTranslation('circles');
  const navigate = useNavigate();
  const { circleId = '' } = useParams();
  const profileId = useAuth().profile?.id;
  const { tip, showTip } = useTip(TOAST_MS);

  const { data, loading } = useLatestLoad(profileId ? `${circleId}:${profileId}` : null, async (signal) => {
    try {
      const [circle, membership] = await Promise.all([
        fetchCircle(circleId),
        fetchCircleMembership(circleId, profileId!),
      ]);
      if (!circle && !signal.aborted) showTip(t('detail_not_exist'));
      return { circle, isMember: membership.isMember };
    } catch (error) {
      console.error('加载圈子失败:', error);
      if (!signal.aborted) showTip(t('detail_load_failed'));
      throw error;
    }
  });
  useTimeout(data?.circle === null, LEAVE_MISSING_AFTER_MS, () => navigate('/circles', { replace: true }));

  return (
    <main className="circle-detail">
      {data?.circle ? (
        <CircleShowcase circle={data.circle} isMember={data.isMember} onFailure={showTip} />
      ) : (
        <GlyphNotice>{t(loading || !profileId ? 'loading' : 'detail_not_exist')}</GlyphNotice>
      )}
      {tip}
    </main>
  );
}
