import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate } from 'react-router';
import { ChoicePills } from '@/components/controls/ChoicePills/ChoicePills';
import { CornerButton } from '@/components/controls/CornerButton/CornerButton';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { AppHeader } from '@/components/layout/AppHeader/AppHeader';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { CircleDirectory } from './CircleDirectory';
import { CommunityFeed } from './CommunityFeed';
import { type CirclesTab, IntroQuote } from './IntroQuote';
import { useCircleDirectory } from './useCircleDirectory';
import { useFeedTopics } from './useFeedTopics';
import { useStickyNav } from './useStickyNav';
import './Circles.css';

const ALL = 'all';

export default function Circles() {
  const { t } = useTranslation('circles');
  const navigate = useNavigate();
  // Each navigation to the page, such as a tap on its tab, starts the feed afresh.
  const visit = useLocation().key;
  const [tab, setTab] = useState<CirclesTab>('community');
  const [filters, setFilters] = useState({ community: ALL, circles: ALL });
  const filter = filters[tab];
  const topics = useFeedTopics(tab === 'community' ? visit : null);
  const directory = useCircleDirectory();
  const { scroller, anchor, isStuck } = useStickyNav(`${tab}:${filter}`);

  const circleChoices = [
    { id: ALL, label: t('filter_recommended') },
    ...directory.categories.map(({ id, slug, name }) => ({ id: slug || id, label: name })),
  ];

  return (
    <div ref={scroller} className="circles-page">
      <AppHeader />
      <IntroQuote tab={tab} />
      <div ref={anchor} />
      <nav className={isStuck ? 'circles-nav is-stuck' : 'circles-nav'}>
        <UnderlineTabs
          tabs={[
            { id: 'community', label: t('tab_community') },
            { id: 'circles', label: t('tab_circles') },
          ]}
          active={tab}
          onSelect={setTab}
        />
        <ChoicePills
          choices={tab === 'community' ? topics.choices : circleChoices}
          chosen={filter}
          onChoose={(id) => setFilters({ ...filters, [tab]: id })}
        />
      </nav>
      <div className="circles-content" role="tabpanel">
        {tab === 'community' ? (
          <>
            {topics.hasFailed && (
              <GlyphNotice glyph="!" role="alert">
                {t('feed_category_error')}
              </GlyphNotice>
            )}
            <CommunityFeed key={visit} categorySlug={filter} />
            <CornerButton
              kind="compose"
              label={t('share_inspiration')}
              onClick={() => navigate('/compose')}
            />
          </>
        ) : (
          <CircleDirectory
            circles={directory.circles.filter(({ category }) => filter === ALL || category?.slug === filter)}
            loading={directory.loading}
          />
        )}
      </div>
    </div>
  );
}
