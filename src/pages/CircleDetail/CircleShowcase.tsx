import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { LongText } from '@/components/controls/LongText';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { CircleCover, CircleTags, PathfinderLink } from '@/features/circles/CircleParts';
import { circleAgeInDays } from '@/features/circles/circleAge';
import { PastGathering, UpcomingGatherings } from '@/features/circles/Gatherings';
import { withLineBreaks } from '@/lib/dom/lineBreaks';
import type { Circle } from '@/services/social/circles';
import { KnockSheet } from './KnockSheet';

interface CircleShowcaseProps {
  circle: Circle;
  /** The viewer's relation to the circle. After a knock it is "knocked" until the pathfinder has answered. */
  standing: 'member' | 'knocked' | 'visitor';
  onKnocked: () => void;
  onFailure: (message: string) => void;
}

export function CircleShowcase({ circle, standing, onKnocked, onFailure }: CircleShowcaseProps) {
  const { t } = useTranslation('circles');
  const [tab, setTab] = useState<'showcase' | 'flow'>('showcase');
  const [isKnocking, setKnocking] = useState(false);
  const stats = [
    ['detail_stat_companions', circle.member_count],
    ['detail_stat_moments', circle.post_count],
    ['detail_stat_days', circleAgeInDays(circle.created_at)],
    ['detail_stat_featured', circle.featured_count],
  ] as const;

  return (
    <div className="circle-detail-content">
      <div className="circle-detail-cover">
        <CircleCover circle={circle} isEager />
      </div>
      <header className="circle-detail-head">
        <div>
          <h1>{circle.name}</h1>
          <p className="circle-detail-slogan">{circle.slogan}</p>
        </div>
        <CircleTags tags={circle.tags} />
        <PathfinderLink creator={circle.creator}>
          {circle.creator?.display_name || t('detail_pathfinder_fallback')}
          <small>{t('detail_pathfinder_role')}</small>
        </PathfinderLink>
        <dl className="circle-detail-stats">
          {stats.map(([label, count]) => (
            <div key={label}>
              <dt>{t(label)}</dt>
              <dd>{count}</dd>
            </div>
          ))}
        </dl>
        <p className="circle-detail-description">
          <LongText text={circle.description ?? ''} firstLength={500} />
        </p>
        {standing === 'member' ? (
          <Link className="button button--primary" to={`/circle/${circle.id}/home`}>
            {t('detail_enter_circle')}
          </Link>
        ) : standing === 'knocked' ? (
          <p className="circle-detail-pending" role="status">
            {t('detail_knock_pending')}
          </p>
        ) : (
          <button type="button" className="button button--primary" onClick={() => setKnocking(true)}>
            <span aria-hidden="true">🚪</span>
            {t('detail_knock_apply')}
          </button>
        )}
      </header>

      <UnderlineTabs
        tabs={[
          { id: 'showcase', label: t('detail_tab_activities') },
          { id: 'flow', label: t('detail_tab_flow') },
        ]}
        active={tab}
        onSelect={setTab}
      />
      {tab === 'showcase' ? (
        <>
          <UpcomingGatherings />
          <p className="circle-detail-past">{t('detail_past_activities')}</p>
          <PastGathering />
        </>
      ) : (
        <GlyphNotice glyph="✦" title={t('detail_tab_flow')}>
          {withLineBreaks(t('detail_locked_text'))}
        </GlyphNotice>
      )}

      <KnockSheet
        circle={circle}
        isOpen={isKnocking}
        onClose={() => setKnocking(false)}
        onKnocked={onKnocked}
        onFailure={onFailure}
      />
    </div>
  );
}
