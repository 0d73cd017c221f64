import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { adImageUrl, hasAdLink, openAdLink } from '@/features/promotions/adLinks';
import { useSwipe } from '@/lib/gestures/useSwipe';
import {
  fetchInspirationCarousel,
  type PlatformAdItem,
  readCachedInspirationCarousel,
} from '@/services/config/platformAds';
import { prefetchThumbnails } from '@/services/media/thumbnailCache/prefetch';
import { type ListSource, useCachedList } from './useCachedList';
import './AdCarousel.css';

const SLIDE_MS = 5000;
const PREFETCHED_ADS = 4;
const SWIPE = { thresholdPx: 42, inclusive: false, dominance: 1.2 };

const imageOf = (ad: PlatformAdItem) => ({ cacheKey: `platform-ad:${ad.id}`, src: adImageUrl(ad) });

const ADS: ListSource<PlatformAdItem> = {
  peek: readCachedInspirationCarousel,
  load: fetchInspirationCarousel,
  prefetchImages: (ads) =>
    void prefetchThumbnails(ads.slice(0, PREFETCHED_ADS).map(imageOf), { priority: 'background' }),
};

/** Unlike the discover carousel it advances at a fixed interval, which neither a swipe nor a press delays. */
export function AdCarousel() {
  const navigate = useNavigate();
  const slides = useCachedList(ADS).items?.filter((ad) => ad.image_url) ?? [];
  const count = slides.length;
  const [turn, setTurn] = useState(0);
  const swipeProps = useSwipe({ ...SWIPE, onSwipe: (step) => setTurn((before) => before + count + step) });

  useEffect(() => {
    if (count < 2) return;
    const timer = setInterval(() => setTurn((before) => before + 1), SLIDE_MS);
    return () => clearInterval(timer);
  }, [count]);

  const current = slides[turn % count];
  if (!current) return null;
  return (
    <button
      type="button"
      className={hasAdLink(current) ? 'insp-ad-card clickable' : 'insp-ad-card'}
      aria-label={current.title || '音乐轮播图'}
      onClick={() => openAdLink(current, navigate)}
      {...(count > 1 && swipeProps)}
    >
      {slides.map((ad, index) => (
        <CachedImage
          key={ad.id}
          {...imageOf(ad)}
          className={ad === current ? 'active' : undefined}
          cacheMode="local-first"
          loading={index === 0 ? 'eager' : 'lazy'}
          fetchPriority={index === 0 ? 'high' : undefined}
          draggable={false}
        />
      ))}
      {count > 1 && (
        <span className="insp-ad-dots">
          {slides.map((ad) => (
            <i key={ad.id} className={ad === current ? 'on' : undefined} />
          ))}
        </span>
      )}
    </button>
  );
}
