import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { cutText } from '@/lib/cutText';
import './LongText.css';

/** Laying out a text that changes its direction all the time takes the square of its length. */
export const QUICK_LENGTH = 2000;
const NEXT_LENGTH = 10_000;

interface LongTextProps {
  text: string;
  firstLength?: number;
}

/** A text that somebody else has written, of any length. What is too long for quick layout waits for a press. */
export function LongText({ text, firstLength = QUICK_LENGTH }: LongTextProps) {
  const { t } = useTranslation('common');
  const [length, setLength] = useState(firstLength);
  const shownPart = useRef<HTMLSpanElement>(null);
  if (text.length <= firstLength) return text;

  function showMore(): void {
    setLength(length + NEXT_LENGTH);
    // The last press removes the button.
    if (length + NEXT_LENGTH >= text.length) shownPart.current?.focus({ preventScroll: true });
  }
  return (
    <>
      <span ref={shownPart} className="long-text" tabIndex={-1}>
        {cutText(text, length, '…')}
      </span>
      {text.length > length && (
        <button type="button" className="long-text-more" aria-expanded={false} onClick={showMore}>
          {t('btn.show_more')}
        </button>
      )}
    </>
  );
}
