/*
 * Draws the prompt field with highlighted mentions, a menu that completes a mention and a strip of
 * thumbnails that appends one. The text comes from mentions.fieldProps, and highlights and
 * thumbnail flags are derived from it on each render, so no state is held here. Clicks go back
 * through the mentions object, which owns the editing.
 */
import { Fragment } from 'react';
import { useTranslation } from 'react-i18next';
import { PromptBox } from '@/features/generation/images/PromptBox';
import { StudioSection } from '@/features/generation/images/Studio';
import { IMAGE_PROMPT_MAX_LENGTH } from '@/services/media/model/imageQueues';
import { extractPromptReferenceIndexes, findPromptMentions, mentionOf } from './model/mentions';
import { ReferenceImage } from './ReferenceImage';
import type { Reference } from './references';
import type { PromptMentions } from './usePromptMentions';
import './PromptSection.css';

/**
 * Distance in characters below the length limit at which the warning starts.
 */
const WARNING_MARGIN = 1000;

/**
 * Splits the prompt into plain and marked pieces that join up to the same text. Each mention adds
 * the text since the previous one, then its mark, and the last also adds the tail. With ten
 * characters and mentions at 2 to 4 and 6 to 8, the cuts fall at 2, 4, 6 and 8. This needs
 * mentions in order without overlap; with none, nothing is drawn.
 */
function Highlights({ prompt, referenceCount }: { prompt: string; referenceCount: number }) {
  return findPromptMentions(prompt, referenceCount).map(({ start, end, isValid }, place, all) => (
    <Fragment key={start}>
      {prompt.slice(all[place - 1]?.end ?? 0, start)}
      <mark data-valid={isValid}>{prompt.slice(start, end)}</mark>
      {place === all.length - 1 && prompt.slice(end)}
    </Fragment>
  ));
}

export function PromptSection({
  mentions,
  references,
}: {
  mentions: PromptMentions;
  references: Reference[];
}) {
  const { t } = useTranslation('developImage');
  const prompt = mentions.fieldProps.value;
  const count = references.length;
  // Holds zero-based positions, matching the index that the strip compares them with.
  const mentioned = extractPromptReferenceIndexes(prompt, count);
  // Follows the number of attached references, whether or not the prompt mentions them.
  const mode = count > 0 ? t('mode_i2i_with_count', { n: count }) : t('mode_t2i');

  // Menu and strip both identify a reference by its position in the list, so a changed order
  // changes what a mention points to. React keys come from reference.key instead, so thumbnails
  // stay with their image when the list changes.
  return (
    <StudioSection number="01-A" title={t('sec_prompt')} aside={<span className="develop-mode">{mode}</span>}>
      <PromptBox
        {...mentions.fieldProps}
        warnAbove={IMAGE_PROMPT_MAX_LENGTH - WARNING_MARGIN}
        highlights={<Highlights prompt={prompt} referenceCount={count} />}
      >
        {mentions.isMenuOpen && (
          <div className="develop-mention-menu" role="listbox" aria-label={t('ref_mention_title')}>
            <p>{t('ref_mention_title')}</p>
            {references.map((reference, index) => (
              <button
                key={reference.key}
                type="button"
                role="option"
                aria-selected={false}
                aria-label={t('ref_mention_option', { n: index + 1 })}
                // Keeps the focus, and with it the phone's keyboard, in the field.
                onMouseDown={(event) => event.preventDefault()}
                onClick={() => mentions.complete(index)}
              >
                <ReferenceImage reference={reference} />
                {mentionOf(index)}
              </button>
            ))}
          </div>
        )}
        {count > 0 && (
          <ul className="develop-mention-strip" aria-label={t('ref_mention_preview')}>
            {references.map((reference, index) => (
              <li key={reference.key}>
                <button
                  type="button"
                  data-mentioned={mentioned.includes(index)}
                  onClick={() => mentions.append(index)}
                >
                  <ReferenceImage reference={reference} />
                  {mentionOf(index)}
                </button>
              </li>
            ))}
          </ul>
        )}
      </PromptBox>
    </StudioSection>
  );
}
