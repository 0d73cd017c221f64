/*
 * Draws small icons by passing a single path each to a shared wrapper, which supplies the defaults
 * for size and filling and leaves the drawing of the SVG to `LineIcon`. The paths are laid out for
 * a box of about 24 units.
 */
import type { ReactNode } from 'react';
import { LineIcon } from './LineIcon';

/** Icons for marks that users set on a song or work, such as likes: outlined, and filled once set. */
interface MarkIconProps {
  filled?: boolean;
  size?: number;
}

function MarkIcon({ filled = false, size = 18, children }: MarkIconProps & { children: ReactNode }) {
  return (
    <LineIcon size={size} filled={filled}>
      {children}
    </LineIcon>
  );
}

export const HeartIcon = (props: MarkIconProps) => (
  <MarkIcon {...props}>
    <path d="M12 20.2S3.6 15.3 3.6 9.3A4.6 4.6 0 0 1 12 6.8a4.6 4.6 0 0 1 8.4 2.5c0 6-8.4 10.9-8.4 10.9Z" />
  </MarkIcon>
);

export const BookmarkIcon = (props: MarkIconProps) => (
  <MarkIcon {...props}>
    <path d="M7.5 3.8h9A1.5 1.5 0 0 1 18 5.3v14.9L12 16l-6 4.2V5.3a1.5 1.5 0 0 1 1.5-1.5Z" />
  </MarkIcon>
);

export const StarIcon = (props: MarkIconProps) => (
  <MarkIcon {...props}>
    <path d="m12 3.6 2.6 5.4 5.9.8-4.3 4.1 1 5.9-5.2-2.8-5.2 2.8 1-5.9-4.3-4.1 5.9-.8Z" />
  </MarkIcon>
);

/**
 * Takes no `filled`, since it is drawn solid in every state. A missing `size` still falls back to
 * the wrapper's 18.
 */
export const PlayTriangleIcon = ({ size }: Pick<MarkIconProps, 'size'>) => (
  <MarkIcon filled size={size}>
    <path d="M8 5.2v13.6L19 12Z" />
  </MarkIcon>
);
