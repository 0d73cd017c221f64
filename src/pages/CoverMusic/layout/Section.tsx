import type { ReactNode } from 'react';
import './Section.css';

interface SectionProps {
  number: string;
  title: string;
  /** Stands at the end of the heading's row. */
  aside?: ReactNode;
  /** For content that brings its own cards. */
  bare?: boolean;
  children: ReactNode;
}

/** A numbered step of a tool. */
export function Section({ number, title, aside, bare = false, children }: SectionProps) {
  return (
    <section className="cm-section" data-bare={bare}>
      <header>
        <span className="cm-section-number">{number}</span>
        <h2>{title}</h2>
        {aside}
      </header>
      {children}
    </section>
  );
}

/** Says what a tool is for. */
export const Guide = ({ title, text }: { title: string; text: string }) => (
  <p className="cm-guide">
    <strong>{title}</strong>
    {text}
  </p>
);

export const ErrorLine = ({ text }: { text: string }) =>
  text ? (
    <p className="error-box" role="alert">
      {text}
    </p>
  ) : null;
