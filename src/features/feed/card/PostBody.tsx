import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LongText, QUICK_LENGTH } from '@/components/controls/LongText';
import { cutText } from '@/lib/cutText';
import './PostBody.css';

const EXPANDED_LENGTH = 10_000;

/** Three lines of the text, or all of it once the user has expanded it. */
export function PostBody({ text }: { text: string }) {
  const { t } = useTranslation('social');
  const content = useRef<HTMLParagraphElement>(null);
  const [isExpanded, setExpanded] = useState(false);
  const [isCutOff, setCutOff] = useState(false);

  // Measured again when a font arrives late or the width changes.
  useEffect(() => {
    const paragraph = content.current!;
    const observer = new ResizeObserver(() =>
      setCutOff(paragraph.offsetHeight > (paragraph.parentElement?.offsetHeight ?? 0)),
    );
    observer.observe(paragraph);
    return () => observer.disconnect();
  }, []);

  const hidesText = !isExpanded && (isCutOff || text.length > QUICK_LENGTH);
  return (
    <div className="post-body">
      <div className="post-body-clamp" data-expanded={isExpanded} data-cut-off={hidesText}>
        <p ref={content} dir="auto" data-text-selectable="true">
          {isExpanded ? <LongText text={text} firstLength={EXPANDED_LENGTH} /> : cutText(text, QUICK_LENGTH)}
        </p>
      </div>
      {hidesText && (
        <button type="button" className="post-body-expand" onClick={() => setExpanded(true)}>
          {t('btn_expand')}
        </button>
      )}
    </div>
  );
}
