import { useTranslation } from 'react-i18next';
import { Link, useNavigate } from 'react-router';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { CircleCover, CircleEmblem, CircleTags } from '@/features/circles/CircleParts';
import { within } from '@/lib/async/timeLimit';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { type Circle, fetchCircleMembership } from '@/services/social/circles';
import { useAuth } from '@/state/auth';
import './CircleDirectory.css';

const STAGGER_MS = 80;
const MEMBERSHIP_LIMIT_MS = 2000;

interface CircleDirectoryProps {
  circles: Circle[];
  loading: boolean;
  /** Set when the list couldn't be read. */
  onRetry?: () => unknown;
}

export function CircleDirectory({ circles, loading, onRetry }: CircleDirectoryProps) {
  const { t } = useTranslation('circles');
  const navigate = useNavigate();
  const { user, profile } = useAuth();
  const taps = useLatestOnly();

  async function open({ id }: Circle): Promise<void> {
    // After a slow start the profile may still be loading; the landing page waits for it.
    if (!profile) return navigate(user ? `/circle/${id}` : '/auth');
    const isCurrent = taps.begin();
    const read = fetchCircleMembership(id, profile.id).catch((error) =>
      console.error('检查成员状态失败:', error),
    );
    // If this takes too long, the landing page checks the membership itself.
    const membership = await within(MEMBERSHIP_LIMIT_MS, read, () => null);
    if (isCurrent()) navigate(membership?.isMember ? `/circle/${id}/home` : `/circle/${id}`);
  }

  return (
    <div className="circle-directory">
      <h2 className="circle-directory-label">
        <span aria-hidden="true">✦</span>
        {t('section_recommended')}
      </h2>
      {onRetry && <LoadFailed onRetry={onRetry} />}
      {circles.length === 0 && !onRetry && (
        <GlyphNotice>{t(loading ? 'loading' : 'empty_circles')}</GlyphNotice>
      )}
      {circles.map((circle, index) => (
        <button
          key={circle.id}
          type="button"
          className="circle-card"
          style={{ animationDelay: `${index * STAGGER_MS}ms` }}
          onClick={() => open(circle)}
        >
          {circle.cover_url ? <CoverCard circle={circle} /> : <CompactCard circle={circle} />}
        </button>
      ))}
      <Link className="button circle-directory-create" to="/circle/create">
        <span aria-hidden="true">⊕</span>
        {t('create_circle')}
      </Link>
    </div>
  );
}

function CoverCard({ circle }: { circle: Circle }) {
  return (
    <>
      <span className="circle-card-cover">
        <CircleCover circle={circle} />
        <span className="circle-card-caption">
          <span className="circle-card-name">{circle.name}</span>
          {circle.slogan}
        </span>
      </span>
      <CircleTags tags={circle.tags} />
    </>
  );
}

function CompactCard({ circle }: { circle: Circle }) {
  return (
    <span className="circle-card-compact">
      <CircleEmblem circle={circle} width={96} name={circle.name} />
      <span>
        <span className="circle-card-name">{circle.name}</span>
        <CircleTags tags={circle.tags} />
      </span>
      {circle.slogan && <span className="circle-card-slogan">{circle.slogan}</span>}
    </span>
  );
}
