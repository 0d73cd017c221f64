/*
 * Lays out the image tools' page: a header, the form and whatever is put over it. Covering the
 * form makes it inert but leaves it mounted, so its state survives; the overlay sits outside the
 * inert element and stays usable.
 */
import { type ReactNode, useId } from 'react';
import './Studio.css';

interface StudioProps {
  kicker: string;
  title: string;
  /**
   * Become one paragraph, joined by line breaks.
   */
  subtitles: string[];
  /** Shown over the form, which is inert while `isCovered`. */
  overlay?: ReactNode;
  isCovered?: boolean;
  children: ReactNode;
}

/** The layout of the image tools: one scrolling form under a large title. */
export function Studio({ kicker, title, subtitles, overlay, isCovered = false, children }: StudioProps) {
  return (
    <main className="image-studio-page">
      <div className="image-studio">
        <div className="image-studio-form" inert={isCovered}>
          <header>
            <p className="image-studio-kicker">{kicker}</p>
            <StudioTitle as="h1">{title}</StudioTitle>
            <p className="image-studio-subtitle">{subtitles.join('\n')}</p>
          </header>
          {children}
        </div>
        {overlay}
      </div>
    </main>
  );
}

/**
 * The dot is decoration, hidden from screen readers so that they read just the title.
 */
export function StudioTitle({ as: Heading, children }: { as: 'h1' | 'h2'; children: string }) {
  return (
    <Heading className="image-studio-title">
      {children}
      <span aria-hidden="true">.</span>
    </Heading>
  );
}

interface StudioSectionProps {
  number?: string;
  title: string;
  /** Shown at the end of the title's line. */
  aside?: ReactNode;
  children: ReactNode;
}

export function StudioSection({ number, title, aside, children }: StudioSectionProps) {
  // Unique for each section, so that several on one page each take their name from their own
  // heading.
  const titleId = useId();
  return (
    <section className="image-studio-section" aria-labelledby={titleId}>
      <header>
        {number && <span className="image-studio-number">{number}</span>}
        <h2 id={titleId}>{title}</h2>
        {aside}
      </header>
      {children}
    </section>
  );
}
