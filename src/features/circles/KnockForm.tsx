/*
 * Draws a controlled form for a join request, and a separate notice that confirms one. The parent
 * owns the message and the submitting state; the form itself remembers only whether the last
 * attempt was refused as too short. Typing flows up through `onChange`, and `onSubmit` runs only
 * once the length check has passed. It gets no argument, so the parent submits the message it
 * already holds.
 */
import { type FormEvent, type ReactNode, useState } from 'react';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { withLineBreaks } from '@/lib/dom/lineBreaks';
import './KnockForm.css';

/**
 * Limits what the user can type, but doesn't shorten a longer `message` passed in by the parent.
 * `minLength` has to stay at or below it, or typing could not satisfy the check.
 */
const MAX_LENGTH = 200;

/** How long the confirmation stays visible after a request to join was sent. */
export const KNOCK_CONFIRMATION_MS = 2500;

type KnockText =
  'title' | 'subtitle' | 'pathfinder' | 'label' | 'placeholder' | 'limits' | 'tooShort' | 'submit';

interface KnockFormProps {
  texts: Record<KnockText, string>;
  emblem: ReactNode;
  circleName: string;
  message: string;
  /** Counts the text as typed, including white space. */
  minLength: number;
  /**
   * Disables the submit button, so the parent should keep it true while a request is running to
   * prevent a second one.
   */
  isSubmitting?: boolean;
  onChange: (message: string) => void;
  onSubmit: () => void;
}

/** The form with which a user asks to join a circle. */
export function KnockForm({
  texts,
  emblem,
  circleName,
  message,
  minLength,
  isSubmitting,
  onChange,
  onSubmit,
}: KnockFormProps) {
  const [isRefused, setRefused] = useState(false);

  function submit(event: FormEvent): void {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    // The minimum is inclusive: with `minLength` 10, a message of length 9 is refused and one of
    // length 10 is sent.
    if (message.length < minLength) setRefused(true);
    else onSubmit();
  }

  return (
    <form className="knock-form" onSubmit={submit}>
      <header className="knock-form-head">
        <h2>{texts.title}</h2>
        <p>{texts.subtitle}</p>
      </header>
      <div className="knock-form-circle">
        {emblem}
        <div>
          <h3>{circleName}</h3>
          <p>{texts.pathfinder}</p>
        </div>
      </div>
      <label>
        <span className="field-label">{texts.label}</span>
        <textarea
          className="field"
          rows={4}
          maxLength={MAX_LENGTH}
          placeholder={texts.placeholder}
          value={message}
          onChange={(event) => {
            // Any edit removes the error, even if the text is still too short; the length is
            // checked again on the next submit.
            setRefused(false);
            onChange(event.target.value);
          }}
        />
      </label>
      <p className="knock-form-count">
        {message.length}
        {texts.limits}
      </p>
      {isRefused && (
        <p className="error-box" role="alert">
          {texts.tooShort}
        </p>
      )}
      <button type="submit" className="button button--primary button--wide" disabled={isSubmitting}>
        {texts.submit}
      </button>
    </form>
  );
}

export function KnockConfirmation({ title, text }: { title: string; text: string }) {
  return (
    <GlyphNotice glyph="✨" title={title} role="status">
      {withLineBreaks(text)}
    </GlyphNotice>
  );
}
