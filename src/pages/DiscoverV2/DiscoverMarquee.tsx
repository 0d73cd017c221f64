import { useEffect, useState } from 'react';

const FADE_MS = 600;

interface DiscoverMarqueeProps {
  texts?: readonly string[];
  /** Milliseconds from one text to the next. */
  interval?: number;
}

export function DiscoverMarquee({ texts = ['A FIELD GUIDE'], interval = 6000 }: DiscoverMarqueeProps) {
  const [turn, setTurn] = useState(0);
  const [isFading, setFading] = useState(false);
  const rotates = texts.length > 1;

  useEffect(() => {
    if (!rotates) return;
    const timer = setInterval(() => setFading(true), interval);
    return () => clearInterval(timer);
  }, [rotates, interval]);

  useEffect(() => {
    if (!isFading) return;
    const timer = setTimeout(() => {
      setTurn((before) => before + 1);
      setFading(false);
    }, FADE_MS);
    return () => clearTimeout(timer);
  }, [isFading]);

  return <p className={isFading ? 'dv2-marquee is-fading' : 'dv2-marquee'}>{texts[turn % texts.length]}</p>;
}
