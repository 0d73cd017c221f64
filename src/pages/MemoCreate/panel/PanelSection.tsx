/*
 * The building blocks of the control panel: a titled section, a button and a row. They hold no
 * state and leave their looks to the stylesheet, apart from the row's columns.
 */
import type { ComponentProps, ReactNode } from 'react';
import './PanelSection.css';

export function PanelSection({ label, children }: { label: string; children: ReactNode }) {
  return (
    <section className="particle-section">
      <h3>{label}</h3>
      {children}
    </section>
  );
}

/** Highlighted while `aria-pressed`. */
export function PanelButton(props: ComponentProps<'button'>) {
  // The props come last, so a caller's className replaces this one.
  return <button type="button" className="particle-button" {...props} />;
}

/** In equal columns, or wrapping like words without `columns`. */
export function PanelRow({ columns, children }: { columns?: number; children: ReactNode }) {
  const style = columns ? { display: 'grid', gridTemplateColumns: `repeat(${columns}, 1fr)` } : undefined;
  return (
    <div className="particle-row" style={style}>
      {children}
    </div>
  );
}
