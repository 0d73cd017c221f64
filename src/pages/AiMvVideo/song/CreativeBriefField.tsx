/*
 * Shows a controlled text field for the creative brief, with a badge and a counter, and reports
 * each edit to its parent.
 */
import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import { MAX_CREATIVE_BRIEF_LENGTH } from '@/services/mv/model/draft/workflowDraft';
import './CreativeBriefField.css';

interface CreativeBriefFieldProps {
  creativeBrief: string;
  locked: boolean;
  onCreativeBriefChange(brief: string): void;
}

export function CreativeBriefField({
  creativeBrief,
  locked,
  onCreativeBriefChange,
}: CreativeBriefFieldProps) {
  const { t } = useTranslation('aiMvVideo');
  // Links the label to the field with an id that stays unique if the component is on the page more
  // than once.
  const briefId = useId();

  // The counter and `maxLength` both count UTF-16 units, so an emoji usually takes two or more.
  // `maxLength` limits what the user types or pastes, but doesn't shorten a longer text that
  // arrives through the prop.
  return (
    <>
      <div className="mv-song-field-head">
        <label htmlFor={briefId}>{t('creative_brief_title')}</label>
        <span className="mv-brief-badge">{t('creative_brief_badge')}</span>
        <span className="mv-song-counter">
          {creativeBrief.length}/{MAX_CREATIVE_BRIEF_LENGTH}
        </span>
      </div>
      <textarea
        id={briefId}
        className="field"
        rows={4}
        maxLength={MAX_CREATIVE_BRIEF_LENGTH}
        placeholder={t('creative_brief_placeholder')}
        value={creativeBrief}
        disabled={locked}
        onChange={(event) => onCreativeBriefChange(event.target.value)}
      />
    </>
  );
}
