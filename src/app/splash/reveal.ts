interface Reveal {
  id: string;
  delayMs: number;
  durationMs: number;
  style: Partial<CSSStyleDeclaration>;
}

const shown = { opacity: '1', transform: 'none' };

/** The parts of the splash in the order in which they appear. The style sheet sets their initial look. */
const REVEALS: readonly Reveal[] = [
  { id: 'sp-phase', delayMs: 500, durationMs: 1400, style: shown },
  {
    id: 'sp-logo',
    delayMs: 800,
    durationMs: 2000,
    style: { opacity: '1', filter: 'none', letterSpacing: '14px' },
  },
  { id: 'sp-freq-row', delayMs: 1600, durationMs: 1200, style: shown },
  {
    id: 'sp-cta',
    delayMs: 2800,
    durationMs: 1200,
    style: { ...shown, pointerEvents: 'auto' },
  },
];

/** Shows the parts one after the other; returns a cleanup function. */
export function startReveal(): () => void {
  const timers = REVEALS.flatMap(({ id, delayMs, durationMs, style }) => {
    const element = document.getElementById(id);
    if (!element) return [];
    return setTimeout(() => {
      element.style.transition = `all ${durationMs}ms cubic-bezier(0.16, 1, 0.3, 1)`;
      Object.assign(element.style, style);
      element.inert = false;
    }, delayMs);
  });
  return () => timers.forEach(clearTimeout);
}
