/*
 * Splits its height between an upper view and the children, with a divider that can be moved by
 * pointer or arrow keys. The position is a single percentage, the share of the upper view. Both
 * ways of moving go through moveTo, which keeps it within the limits.
 */
import { type KeyboardEvent, type PointerEvent, type ReactNode, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { clamp } from '@/lib/numbers';

const MIN_PERCENT = 15;
const MAX_PERCENT = 85;
/**
 * The percentage belongs to the upper part, so ArrowUp makes it smaller. Other keys count as a
 * step of 0.
 */
const KEY_STEPS_PERCENT: Record<string, number> = { ArrowUp: -5, ArrowDown: 5 };

interface SplitViewProps {
  upper: ReactNode;
  initialPercent: number;
  children: ReactNode;
}

/** Two parts, one above the other, with a draggable divider. */
export function SplitView({ upper, initialPercent, children }: SplitViewProps) {
  const { t } = useTranslation();
  const container = useRef<HTMLDivElement>(null);
  const drag = usePointerDrag();
  const [percent, setPercent] = useState(initialPercent);
  const [isDragging, setDragging] = useState(false);
  const moveTo = (wanted: number) => setPercent(clamp(wanted, MIN_PERCENT, MAX_PERCENT));

  function beginDrag(press: PointerEvent): void {
    press.preventDefault();
    // Measured once for each drag; the moves that follow are all related to this position and
    // height.
    const { top, height } = container.current!.getBoundingClientRect();
    drag.begin(press, {
      perFrame: true,
      onStart: () => setDragging(true),
      // With a top of 100 and a height of 600, a pointer at y 400 gives 50 percent. At y 680 it
      // would be about 97, which moveTo cuts to 85.
      onMove: ({ y }) => moveTo(((y - top) / height) * 100),
      onFinish: () => setDragging(false),
    });
  }

  const stepByKey = ({ key }: KeyboardEvent) => moveTo(percent + (KEY_STEPS_PERCENT[key] ?? 0));

  return (
    <div ref={container} className={classNames('analysis-split', isDragging && 'is-dragging')}>
      <div className="analysis-split-upper" style={{ flexBasis: `${percent}%` }}>
        {upper}
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: an <hr> can't contain the handle or be focused. */}
      <div
        className="analysis-split-divider"
        role="separator"
        tabIndex={0}
        aria-label={t('role_chat.divider')}
        aria-valuemin={MIN_PERCENT}
        aria-valuemax={MAX_PERCENT}
        aria-valuenow={Math.round(percent)}
        onPointerDown={beginDrag}
        onKeyDown={stepByKey}
      />
      {children}
    </div>
  );
}
