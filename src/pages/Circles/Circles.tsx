import { useLayoutEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate } from 'react-router';
import { ChoicePills } from '@/components/controls/ChoicePills/ChoicePills';
import { ComposeButton } from '@/components/controls/CornerButton/CornerButton';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { AppHeader } from '@/components/layout/AppHeader/AppHeader';
import { scrollWhenGrown } from '@/lib/dom/scrollWhenGrown';
import { useLatest } from '@/lib/react/useLatest';
import { useAuth } from '@/state/auth';
import { CircleDirectory } from './CircleDirectory';
import { CommunityFeed } from './CommunityFeed';
import { IntroQuote } from './IntroQuote';
import { ALL_TOPICS, circlesPlaces, START } from './keptPlace';
import { useCircleDirectory } from './useCircleDirectory';
import { useFeedTopics } from './useFeedTopics';
import { useStickyNav } from './useStickyNav';
import './Circles.css';

export default function Circles() {
  const { t } = useTranslation('circles');
  const navigate = useNavigate();
  // Each navigation to the page, such as a tap on its tab, reloads the feed from the top.
  const visit = useLocation().key;
  const { user, profile } = useAuth();
  const places = circlesPlaces(user?.id ?? '');
  const [start] = useState(() => {
    const left = places.getState();
    return left.visit === visit ? left : START;
  });
  const [tab, setTab] = useState(start.tab);
  const [filters, setFilters] = useState(start.filters);
  const filter = filters[tab];
  const topics = useFeedTopics(tab === 'community' ? visit : null);
  const directory = useCircleDirectory(profile?.id);
  const { scroller, anchor, isStuck } = useStickyNav(`${tab}:${filter}`);

  const latest = useLatest({ visit, tab, filters });
  useLayoutEffect(() => {
    const page = scroller.current!;
    const left = places.getState();
    let scrollTop = left.visit === latest.current.visit ? left.scrollTop : 0;
    const stop = scrollWhenGrown(page, scrollTop);
    // Not read at the end: by then the page may be hidden while the next one loads, which
    // resets its position.
    const noteScroll = () => {
      scrollTop = page.scrollTop;
    };
    page.addEventListener('scroll', noteScroll, { passive: true });
    return () => {
      stop();
      page.removeEventListener('scroll', noteScroll);
      places.setState({ ...latest.current, scrollTop });
    };
  }, [scroller, places, latest]);

  const circleChoices = [
    { id: ALL_TOPICS, label: t('filter_recommended') },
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
            {topics.onRetry && <LoadFailed small text={t('feed_category_error')} onRetry={topics.onRetry} />}
            <CommunityFeed key={visit} categorySlug={filter} />
            <ComposeButton label={t('share_inspiration')} onClick={() => navigate('/compose')} />
          </>
        ) : (
          <CircleDirectory
            circles={directory.circles.filter(
              ({ category }) => filter === ALL_TOPICS || category?.slug === filter,
            )}
            loading={directory.loading}
            onRetry={directory.onRetry}
          />
        )}
      </div>
    </div>
  );
}
