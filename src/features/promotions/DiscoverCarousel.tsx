/*
 * Shows the promotions of the discover page as a carousel that moves on by itself, can be swiped
 * and wraps around. It starts with the cached feed, then fetches a new one on mount and whenever
 * the page returns. Each feed is filtered before it is shown, and the position is reset if the
 * slides have changed. A slide is either a built-in component or an image with an optional link.
 */
import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { onWake, PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { useCarousel } from '@/lib/gestures/useCarousel';
import { useLatest } from '@/lib/react/useLatest';
import { useReducedMotion } from '@/lib/react/useReducedMotion';
import {
  fetchDiscoverCarousel,
  type PlatformAdItem,
  readCachedDiscoverCarousel,
} from '@/services/config/platformAds';
import { adImageUrl, hasAdLink, isCooperationPageUrl, openAdLink } from './adLinks';
import { carouselComponentOf, filterCarouselItems, sameCarouselItems } from './carouselItems';
import { MusicJourneyTicket } from './MusicJourneyTicket';
import { TaskCenterEntry } from './TaskCenterEntry';
import './DiscoverCarousel.css';

const SLIDE_MS = 5000;
const SWIPE = { thresholdPx: 42, inclusive: false };

function Slide({ item, isFirst }: { item: PlatformAdItem; isFirst: boolean }) {
  const navigate = useNavigate();
  // The item's component is checked first, so a built-in entry never reaches the code for images
  // and links.
  const component = carouselComponentOf(item);
  if (component === 'music_journey') return <MusicJourneyTicket />;
  if (component === 'invitation_reward')
    return <TaskCenterEntry className="discover-task-entry" withStaticParticles />;

  function open(): void {
    // The cooperation page has a route inside the app, so its address is caught before the general
    // link handling. The address is trimmed first, as stray spaces could spoil the comparison.
    if (hasAdLink(item) && isCooperationPageUrl(item.link_url.trim())) navigate('/cooperation-view');
    else openAdLink(item, navigate);
  }

  return (
    <button
      type="button"
      className={hasAdLink(item) ? 'discover-carousel-image clickable' : 'discover-carousel-image'}
      aria-label={item.title || '发现轮播图'}
      onClick={open}
    >
      <CachedImage
        cacheKey={`discover-carousel:${item.id}`}
        src={adImageUrl(item)}
        loading={isFirst ? 'eager' : 'lazy'}
        fetchPriority={isFirst ? 'high' : undefined}
        draggable={false}
      />
    </button>
  );
}

interface DiscoverCarouselProps {
  journeyEnabled: boolean;
  className?: string;
}

export function DiscoverCarousel({ journeyEnabled, className = '' }: DiscoverCarouselProps) {
  // The state initializer reads the cache once, so later renders neither read it again nor see a
  // different value.
  const [cached] = useState(readCachedDiscoverCarousel);
  const [items, setItems] = useState(() => filterCarouselItems(cached ?? [], journeyEnabled));
  // An empty cached feed also counts as an answer, so space is reserved only when nothing was
  // cached.
  const [isAwaited, setAwaited] = useState(!cached);
  // Set only for focus that the browser marks as visible, so an ordinary mouse click on a slide
  // doesn't stop the carousel.
  const [hasKeyboardFocus, setKeyboardFocus] = useState(false);
  const prefersStill = useReducedMotion();
  const { index, goTo, swipeProps } = useCarousel({
    count: items.length,
    swipe: SWIPE,
    wrap: true,
    autoAdvanceMs: SLIDE_MS,
    paused: hasKeyboardFocus || prefersStill,
    pauseWhilePressed: true,
  });

  // Kept in a ref so that the effect can compare with the current items without depending on them.
  // As a dependency, `items` would restart the fetch after each change.
  const show = useLatest((next: PlatformAdItem[]) => {
    // The old index might lie beyond the end of a shorter list. An unchanged feed keeps the
    // viewer's place.
    if (!sameCarouselItems(items, next)) goTo(0);
    setItems(next);
  });

  // Runs again when `journeyEnabled` changes, since the filter depends on it. Answers to the
  // earlier run are then dropped.
  useEffect(() => {
    const apply = (feed: PlatformAdItem[] | null) => {
      if (feed && !controller.signal.aborted) show.current(filterCarouselItems(feed, journeyEnabled));
    };
    const controller = new AbortController();
    // `apply` may run twice for one load: it is handed to the fetch and also gets the final
    // result. A null feed leaves the shown slides alone.
    const load = () =>
      void fetchDiscoverCarousel(apply).then((feed) => {
        apply(feed);
        // Comes after `apply`, so the reserved space isn't given up before the slides are set. If
        // there are none, the carousel disappears.
        setAwaited(false);
      });
    const stopWaking = onWake(PAGE_RETURN, load);
    load();
    return () => {
      controller.abort();
      stopWaking();
    };
  }, [journeyEnabled, show]);

  const names = `discover-task-carousel ${className}`.trim();
  // Reserves the space until the first answer, so that the page below doesn't jump.
  if (items.length === 0) return isAwaited ? <div className={names} /> : null;
  // The slides lie side by side, and the track moves by whole widths: index 2 shifts it by -200%.
  // The slides out of view are inert, so the keyboard can't reach them.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only watches where the focus goes.
    // biome-ignore lint/a11y/useAriaPropsSupportedByRole: each slide has its own name.
    <section
      className={names}
      aria-roledescription="carousel"
      data-keep-clear
      onFocus={(event) => setKeyboardFocus(event.target.matches(':focus-visible'))}
      onBlur={() => setKeyboardFocus(false)}
      {...swipeProps}
    >
      <div className="discover-carousel-track" style={{ transform: `translateX(${-index * 100}%)` }}>
        {items.map((item, place) => (
          <div
            key={item.id}
            className="discover-carousel-slide"
            aria-hidden={place !== index}
            inert={place !== index}
          >
            <Slide item={item} isFirst={place === 0} />
          </div>
        ))}
      </div>
    </section>
  );
}
