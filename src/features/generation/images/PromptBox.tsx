import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { GrowingTextArea, type GrowingTextAreaProps } from '@/components/controls/GrowingTextArea';
import { IMAGE_PROMPT_MAX_LENGTH } from '@/services/media/model/imageQueues';
import './PromptBox.css';

interface PromptBoxProps extends GrowingTextAreaProps {
  /** The counter shows a warning above this length. */
  warnAbove: number;
  /** The same text with `mark` elements in it, drawn behind the field. */
  highlights?: ReactNode;
}

const MIN_HEIGHT_PX = 96;

/** A prompt field. The children are shown between the field and its counter. */
export function PromptBox({ warnAbove, highlights, children, ...field }: PromptBoxProps) {
  const { t } = useTranslation('developImage');
  return (
    <div className="image-prompt">
      <div className="image-prompt-field">
        {highlights && (
          <div className="image-prompt-highlights" aria-hidden="true">
            {highlights}
          </div>
        )}
        <GrowingTextArea
          aria-label={t('sec_prompt')}
          placeholder={t('prompt_placeholder')}
          maxLength={IMAGE_PROMPT_MAX_LENGTH}
          minHeightPx={MIN_HEIGHT_PX}
          {...field}
        />
      </div>
      {children}
      <p className="image-prompt-counter" data-warning={field.value.length > warnAbove}>
        {field.value.length} / {IMAGE_PROMPT_MAX_LENGTH}
      </p>
    </div>
  );
}
