import { useEffect, useRef } from 'react';
import { classNames } from '@/lib/dom/classNames';

interface ErrorLineProps {
  text: string | null | undefined;
  className?: string;
  /** Scrolls a new text into view, for a line that is far from the button that causes it. */
  reveal?: boolean;
}

export function ErrorLine({ text, className, reveal = false }: ErrorLineProps) {
  const line = useRef<HTMLParagraphElement>(null);
  useEffect(() => {
    if (text && reveal) line.current?.scrollIntoView({ behavior: 'smooth', block: 'center' });
  }, [text, reveal]);

  return text ? (
    <p ref={line} className={classNames('error-box', className)} role="alert">
      {text}
    </p>
  ) : null;
}
