import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { cutText } from '@/lib/cutText';
import './LongText.css';

/** Laying out a text that changes its direction all the time takes the square of its length. */
export const QUICK_LENGTH = 2000;
const NEXT_LENGTH = 10_000;
/** A line break takes as much room as the letters of a line. */
const LINE_LENGTH = 25;

/** Where the text ends that takes no more room than `length` letters. */
function endWithin(text: string, length: number): number {
  let end = -1;
  for (let room = length; room > 0; room -= LINE_LENGTH) {
    end = text.indexOf('\n', end + 1);
    if (end < 0 || end > length) return Math.min(length, text.length);
  }
  return end;
}

interface LongTextProps {
  text: string;
  firstLength?: number;
}

/** A text that somebody else has written, of any length. What is too long for quick layout waits for a press. */
export function LongText({ text, firstLength = QUICK_LENGTH }: LongTextProps) {
  const { t } = useTranslation('common');
  const [length, setLength] = useState(firstLength);
  const shownPart = useRef<HTMLSpanElement>(null);
  if (endWithin(text, firstLength) === text.length) return text;

  const end = endWithin(text, length);

  function showMore(): void {
    setLength(length + NEXT_LENGTH);
    // The last press removes the button.
    if (endWithin(text, length + NEXT_LENGTH) === text.length)
      shownPart.current?.focus({ preventScroll: true });
  }
  return (
    <>
      <span ref={shownPart} className="long-text" tabIndex={-1}>
        {cutText(text, end, '…')}
      </span>
      {end < text.length && (
        <button type="button" className="long-text-more" aria-expanded={false} onClick={showMore}>
          {t('btn.show_more')}
        </button>
      )}
    </>
  );
}
