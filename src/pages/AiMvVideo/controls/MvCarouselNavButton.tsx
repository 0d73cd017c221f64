import type { ComponentProps } from 'react';
import { LineIcon } from '@/components/media/LineIcon';
import './MvCarouselNavButton.css';

/** How far a finger has to move sideways to turn a carousel. */
export const CAROUSEL_SWIPE_PX = 40;

interface MvCarouselNavButtonProps extends ComponentProps<'button'> {
  direction: 'previous' | 'next';
  label: string;
}

/** Positioned at the left or right edge of its positioned parent, unless `className` places it elsewhere. */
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
