import { type ReactNode, useEffect, useRef, useState } from 'react';
import { borrowFocus } from '@/lib/dom/borrowFocus';
import { keepTabInside } from '@/lib/dom/keepTabInside';
import { rectAround, watchLayout } from '@/lib/dom/watchLayout';
import { useLayer } from '@/lib/react/useLayer';
import { layOutTour, type TourStep } from './tourLayout';
import './GuidedTour.css';

/** Measures again, because targets may still be sliding into place. */
const REMEASURE_AFTER_MS = [120, 360, 900, 1400];

interface GuidedTourProps<Step extends TourStep> {
  /** Styles the tour for its page. */
  className: string;
  label: string;
  steps: readonly Step[];
  texts: Record<'skip' | 'next' | 'done', string>;
  /** Renders the card's content for a step. */
  children: (step: Step, index: number) => ReactNode;
  onClose: () => void;
}

const measure = (anchor: string) => ({
  target: rectAround(`[data-guide="${anchor}"]`),
  viewport: { width: window.innerWidth, height: window.innerHeight },
});

/**
 * Highlights one target of the page after the other, each with a card beside it. It isn't an `Overlay`, which
 * would make the page inert: taps beside the card have to reach the page.
 */
export function GuidedTour<Step extends TourStep>(props: GuidedTourProps<Step>) {
  const { className, label, steps, texts, children, onClose } = props;
  const [index, setIndex] = useState(0);
  const step = steps[index]!;
  const isLast = index === steps.length - 1;
  const [{ target, viewport }, setMeasured] = useState(() => measure(step.anchor));
  const { spotlight, card } = layOutTour(step, target, viewport);
  const dialog = useRef<HTMLDivElement>(null);
  useLayer(true, onClose, { element: dialog });

  useEffect(() => borrowFocus(dialog.current!), []);
  useEffect(() => keepTabInside(dialog.current!), []);
  useEffect(() => watchLayout(() => setMeasured(measure(step.anchor)), REMEASURE_AFTER_MS), [step.anchor]);

  return (
    <div
      ref={dialog}
      className={`guided-tour ${className}`}
      role="dialog"
      aria-modal="true"
      aria-label={label}
      tabIndex={-1}
    >
      {spotlight ? (
        <div className="guided-tour-spotlight" style={{ ...spotlight, borderRadius: step.radius }} />
      ) : (
        <div className="guided-tour-veil" />
      )}
      <div className="guided-tour-card" style={card}>
        <div aria-live="polite">{children(step, index)}</div>
        <div className="guided-tour-actions">
          <button type="button" className="button button--small" onClick={onClose}>
            {texts.skip}
          </button>
          <button
            type="button"
            className="button button--small button--primary"
            onClick={isLast ? onClose : () => setIndex(index + 1)}
          >
            {isLast ? texts.done : texts.next}
          </button>
        </div>
      </div>
    </div>
  );
}
