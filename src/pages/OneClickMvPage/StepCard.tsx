import type { ReactNode } from 'react';
import './StepCard.css';

interface StepCardProps {
  number: number;
  title: string;
  description: string;
  action?: ReactNode;
  children: ReactNode;
}

export function StepCard({ number, title, description, action, children }: StepCardProps) {
  return (
    <section className="mv-form-card" aria-label={title}>
      <header className="one-click-step">
        <span className="one-click-step-number">{number}</span>
        <div>
          <h2>{title}</h2>
          <p>{description}</p>
        </div>
        {action}
      </header>
      {children}
    </section>
  );
}
