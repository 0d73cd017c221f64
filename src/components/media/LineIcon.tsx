import type { SVGProps } from 'react';

interface LineIconProps extends SVGProps<SVGSVGElement> {
  /** In px; without it the style sheet sizes the icon. */
  size?: number;
  /** For a drawing with a single path; other drawings are passed as children. */
  path?: string;
  filled?: boolean;
}

/** A decorative outline on a 24 × 24 grid, in the colour of the text. */
export function LineIcon({ size, path, filled = false, children, ...attributes }: LineIconProps) {
  return (
    <svg
      viewBox="0 0 24 24"
      width={size}
      height={size}
      fill={filled ? 'currentColor' : 'none'}
      stroke="currentColor"
      strokeWidth={1.7}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
      {...attributes}
    >
      {path && <path d={path} />}
      {children}
    </svg>
  );
}
