import { useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate, useNavigationType } from 'react-router';
import { ChoicePills } from '@/components/controls/ChoicePills/ChoicePills';
import { ComposeButton } from '@/components/controls/CornerButton/CornerButton';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { AppHeader } from '@/components/layout/AppHeader/AppHeader';
import { ALL_TOPICS, circlesPlaces, START } from '@/features/circles/circlesPlaces';
import { captureScrollSnapshot, restoreScrollSnapshot } from '@/features/works/scrollSnapshot';
import { useLatest } from '@/lib/react/useLatest';
import { useAuth } from '@/state/auth';
import { CircleDirectory } from './CircleDirectory';
import { CommunityFeed } from './CommunityFeed';
import { IntroQuote } from './IntroQuote';
import { useCircleDirectory } from './useCircleDirectory';
import { useFeedTopics } from './useFeedTopics';
import { useStickyNav } from './useStickyNav';
import './Circles.css';

export default function Circles() {
  const { t } = useTranslation('circles');
  const navigate = useNavigate();
  const visit = useLocation().key;
  // A tap on the page's own tab replaces the history entry, and reloads the feed from the top.
  const startsAtTop = useNavigationType() === 'REPLACE';
  const { user, profile } = useAuth();
  const places = circlesPlaces(user?.id ?? '');
  const [start] = useState(places.getState);
  const [tab, setTab] = useState(start.tab);
  const [filters, setFilters] = useState(start.filters);
  const filter = filters[tab];
  const topics = useFeedTopics(tab === 'community' ? visit : null);
  const directory = useCircleDirectory(profile?.id);
  const { scroller, anchor, isStuck } = useStickyNav(`${tab}:${filter}`);

  const scroll = startsAtTop ? START.scroll : places.getState().scroll;
  const latest = useLatest({ tab, filters });
  const position = useRef(scroll);
  function keepPosition(): void {
    const page = scroller.current;
    // The first cards are there before the page itself.
    if (!page) return;
    restoreScrollSnapshot(page, position.current);
    // The card that it was tied to may be gone.
    position.current = captureScrollSnapshot(page);
  }
  /** Another list begins at its top. */
  const forgetPosition = () => places.setState({ scroll: START.scroll });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each visit has its own position.
  useLayoutEffect(() => {
    const page = scroller.current!;
    position.current = scroll;
    keepPosition();
    // Not read at the end: by then the page may be hidden while the next one loads, which
    // resets its position.
    const noteScroll = () => {
      position.current = captureScrollSnapshot(page);
    };
    page.addEventListener('scroll', noteScroll, { passive: true });
    return () => {
      page.removeEventListener('scroll', noteScroll);
      places.setState({ ...latest.current, scroll: position.current });
    };
  }, [visit, scroller, places, latest]);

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
          onSelect={(id) => {
            forgetPosition();
            setTab(id);
          }}
        />
        <ChoicePills
          choices={tab === 'community' ? topics.choices : circleChoices}
          chosen={filter}
          onChoose={(id) => {
            forgetPosition();
            setFilters({ ...filters, [tab]: id });
          }}
        />
      </nav>
      <div className="circles-content" role="tabpanel">
        {tab === 'community' ? (
          <>
            {topics.onRetry && <LoadFailed small text={t('feed_category_error')} onRetry={topics.onRetry} />}
            <ComposeButton label={t('share_inspiration')} onClick={() => navigate('/compose')} />
            <CommunityFeed
              key={`${visit}:${filter}`}
              categorySlug={filter}
              scroll={scroll}
              keepPosition={keepPosition}
            />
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
