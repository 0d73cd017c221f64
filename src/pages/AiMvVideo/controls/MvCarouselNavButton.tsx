import type { ComponentProps } from 'react';
import { LineIcon } from '@/components/media/LineIcon';
import './MvCarouselNavButton.css';

/** The sideways distance from which a move over a carousel's image turns it. */
export const CAROUSEL_SWIPE_PX = 40;

interface MvCarouselNavButtonProps extends ComponentProps<'button'> {
  direction: 'previous' | 'next';
  label: string;
}

/** Lies over the left or right edge of its positioned parent, unless `className` places it otherwise. */
export function MvCarouselNavButton({
  direction,
  label,
  title = label,
  className = '',
  ...attributes
}: MvCarouselNavButtonProps) {
  return (
    <button
      type="button"
      className={`mv-carousel-nav is-${direction} ${className}`.trim()}
      aria-label={label}
      title={title}
      {...attributes}
    >
      <LineIcon strokeWidth={2} path={direction === 'previous' ? 'M14.5 6l-6 6 6 6' : 'M9.5 6l6 6-6 6'} />
    </button>
  );
}
