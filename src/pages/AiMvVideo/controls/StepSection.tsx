/*
 * Renders a numbered step of the page as a labelled section with its heading above the content.
 */
import type { ReactNode } from 'react';
import './StepSection.css';

/**
 * `as` is renamed with a capital because JSX would read a lowercase name as a literal tag.
 */
export function StepHeading({ number, title, note, as: Heading = 'h3' }: StepHeadingProps) {
  return (
    <header className="mv-step-heading">
      <span className="mv-step-heading-number">{number}</span>
      <Heading>{title}</Heading>
      {note && <small>{note}</small>}
    </header>
  );
}

interface StepHeadingProps {
  number: number;
  title: string;
  note?: string;
  as?: 'h2' | 'h3';
}

export function StepSection({
  id,
  children,
  ...heading
}: StepHeadingProps & { id?: string; children: ReactNode }) {
  return (
    <section id={id} className="mv-step-section" aria-label={heading.title}>
      <StepHeading {...heading} />
      {children}
    </section>
  );
}
