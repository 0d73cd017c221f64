import type { ReactNode } from 'react';

export function StepHeading({ number, title, note, as: Heading = 'h3' }: StepHeadingProps) {
  return (
    <header className="mv-song-heading">
      <span className="mv-song-heading-number">{number}</span>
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

export function StepSection({ children, ...heading }: StepHeadingProps & { children: ReactNode }) {
  return (
    <section className="mv-song-section">
      <StepHeading {...heading} />
      {children}
    </section>
  );
}
