import { useLayoutEffect, useRef } from 'react';

const SMALLEST_PX = 6;
const STEP_PX = 0.5;

/** Lowers the font size until the line fits its parent. */
function shrinkToFit(label: HTMLElement): void {
  label.style.fontSize = '';
  const available = label.parentElement?.clientWidth ?? 0;
  let size = Number.parseFloat(getComputedStyle(label).fontSize);
  while (label.scrollWidth > available && size > SMALLEST_PX) {
    size -= STEP_PX;
    label.style.fontSize = `${size}px`;
  }
}

/** A single line of text that shrinks to fit. */
export function AutoShrinkLabel({ text, className }: { text: string; className?: string }) {
  const label = useRef<HTMLSpanElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the text changes the width.
  useLayoutEffect(() => {
    const shrink = () => {
      if (label.current) shrinkToFit(label.current);
    };
    shrink();
    window.addEventListener('resize', shrink);
    return () => window.removeEventListener('resize', shrink);
  }, [text]);

  return (
    <span ref={label} className={className} style={{ display: 'block', whiteSpace: 'nowrap' }}>
      {text}
    </span>
  );
}
