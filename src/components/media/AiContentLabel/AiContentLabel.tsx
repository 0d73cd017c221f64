import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import type { AiContentKind } from '@/services/media/model/aiProvenance';
import './AiContentLabel.css';

interface AiContentLabelProps {
  kind: AiContentKind | null | undefined;
  media?: 'content' | 'image' | 'audio' | 'video' | 'lyrics' | 'cover';
  /** Shows this notice instead of the label for `kind`. */
  notice?: 'content_generated' | 'ai_generated' | 'music_generated' | 'all_content_generated';
  className?: string;
  /** For use over an image. */
  overlay?: boolean;
  /** Shows only the text. */
  plain?: boolean;
}

/** Labels an item as made by AI, wholly or in part. */
export function AiContentLabel({
  kind,
  media = 'content',
  notice,
  className = '',
  overlay = false,
  plain = false,
}: AiContentLabelProps) {
  const { t } = useTranslation('common');
  if (!kind) return null;
  const classes = classNames(
    'ai-content-label',
    overlay && 'ai-content-label--overlay',
    plain && 'ai-content-label--plain',
    className,
  );
  return (
    <span className={classes} data-ai-content-label={kind}>
      {t(notice ? `ai_label.notice.${notice}` : `ai_label.${media}.${kind}`)}
    </span>
  );
}
