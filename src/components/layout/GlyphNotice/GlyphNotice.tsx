import type { ReactNode } from 'react';
import './GlyphNotice.css';

interface GlyphNoticeProps {
  glyph?: string;
  title?: string;
  role?: 'status' | 'alert';
  children?: ReactNode;
}

/** A centred notice in place of an empty, locked or failed list. */
export function GlyphNotice({ glyph, title, role, children }: GlyphNoticeProps) {
  return (
    <div className="glyph-notice" role={role}>
      {glyph && (
        <span className="glyph-notice-glyph" aria-hidden="true">
          {glyph}
        </span>
      )}
      {title && <h3 className="glyph-notice-title">{title}</h3>}
      {children && <p>{children}</p>}
    </div>
  );
}
