import { type ReactNode, useId, useState } from 'react';
import { ChevronIcon } from './icons';
import './FormCard.css';

export interface FormCardFrame {
  displayNumber: string;
  open: boolean;
  onToggle: () => void;
}

interface FormCardProps extends FormCardFrame {
  title: string;
  tag?: string;
  /** The current selection, in one line. */
  summary: string;
  children: ReactNode;
}

/**
 * A numbered, collapsible part of a form. Its body is mounted when first opened, and stays mounted
 * to keep typed input.
 */
export function FormCard({ displayNumber, open, onToggle, title, tag, summary, children }: FormCardProps) {
  const bodyId = useId();
  const [wasOpen, setWasOpen] = useState(open);
  if (open && !wasOpen) setWasOpen(true);

  return (
    <section className="form-card" data-open={open}>
      <button
        type="button"
        className="form-card-head"
        aria-expanded={open}
        aria-controls={bodyId}
        onClick={onToggle}
      >
        <span className="form-card-number">{displayNumber}</span>
        <span className="form-card-title">
          {title}
          {tag && (
            <>
              {'\u00a0'}
              <small>{tag}</small>
            </>
          )}
        </span>
        <span className="form-card-summary">{summary}</span>
        <ChevronIcon />
      </button>
      <div id={bodyId} className="form-card-body" hidden={!open}>
        {wasOpen && children}
      </div>
    </section>
  );
}
