import { useEffect, useState } from 'react';
import type { CirclesTab } from '@/features/circles/circlesPlaces';
import { OrnamentDivider } from '@/features/feed/OrnamentDivider';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import {
  fetchCircleQuotes,
  fetchDiscoverQuotes,
  msUntilNextQuoteRotation,
  pickRotatingQuote,
} from '@/services/social/discoverQuotes';

const FALLBACK_QUOTES: Record<CirclesTab, string> = {
  community: '每一次穿越黑暗，\n都是灵魂在宇宙中扩展的证明。\n你已走过的路，正在成为你的光。',
  circles:
    '每一个圈子，都是引路人献给世界的一份礼物——\n把自己的探索，酿成可以被分享的温度，\n让那些还在路上的人，不必再从零出发。',
};
const LONGEST_REGULAR_LINE = 16;

export function IntroQuote({ tab }: { tab: CirclesTab }) {
  const lists = {
    community: useLatestLoad('community', fetchDiscoverQuotes).data,
    circles: useLatestLoad('circles', fetchCircleQuotes).data,
  };
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setTimeout(() => setNow(Date.now()), msUntilNextQuoteRotation(now));
    return () => clearTimeout(timer);
  }, [now]);

  const list = lists[tab];
  const text = pickRotatingQuote(list ?? [], now)?.text ?? FALLBACK_QUOTES[tab];
  const isCondensed = text.split('\n').some((line) => line.trim().length > LONGEST_REGULAR_LINE);
  return (
    <div className="circles-quote" style={{ visibility: list ? undefined : 'hidden' }}>
      <OrnamentDivider />
      <blockquote className={isCondensed ? 'is-condensed' : undefined}>{text}</blockquote>
    </div>
  );
}
