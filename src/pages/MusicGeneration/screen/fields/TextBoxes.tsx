/*
 * Holds the two long text inputs of the music form, the direction and the lyrics. Both are
 * controlled by the store: each keystroke goes through updateForm, which reconciles and saves the
 * form, and the new value comes back through useField. Both show the same counter below the text.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormIcon } from '@/features/generation/stylePicker/icons';
import { MAX_PROMPT_LENGTH, MIN_PROMPT_LENGTH } from '../../form/form';
import { MUSIC_MODELS } from '../../form/models';
import { useActions, useField } from '../../store/hooks';
import './fields.css';

const EXPAND_PATH = 'M14 4h6v6M20 4l-6.5 6.5M10 20H4v-6M4 20l6.5-6.5';
const COLLAPSE_PATH = 'M9 4v5H4M15 4v5h5M9 20v-5H4M15 20v-5h5';

/**
 * Counts UTF-16 units, as maxLength does, so the two agree: one emoji such as 👍 adds 2.
 */
const Counter = ({ text, limit }: { text: string; limit: number }) => (
  <span className="vm-counter">
    <b>{text.length}</b> / {limit}
  </span>
);

/** `warning` returns the text that shows while the direction is too short. */
export function DirectionBox({ warning }: { warning: (count: number) => string }) {
  const { t } = useTranslation('music');
  const { updateForm } = useActions();
  const prompt = useField('prompt');
  // The minimum applies to the trimmed text, while the counter shows the raw length: "  ab "
  // counts as 2 here and as 5 there. An empty box gives no warning, but one with only spaces warns
  // with 0.
  const count = prompt.trim().length;

  return (
    <div className="vm-text-box">
      <textarea
        className="field"
        rows={4}
        aria-label={t('inspiration_label')}
        placeholder={t('inspiration_ph')}
        maxLength={MAX_PROMPT_LENGTH}
        value={prompt}
        onChange={(event) => updateForm({ prompt: event.target.value })}
      />
      {prompt && count < MIN_PROMPT_LENGTH && <p className="vm-warning">{warning(count)}</p>}
      <div className="vm-text-foot">
        {t('inspiration_foot')}
        <Counter text={prompt} limit={MAX_PROMPT_LENGTH} />
      </div>
    </div>
  );
}

export function LyricsBox() {
  const { t } = useTranslation('music');
  const { updateForm } = useActions();
  const lyrics = useField('lyrics');
  // The limit follows the chosen model. maxLength only restrains the user's typing; it does not
  // shorten text that code puts into the field.
  const limit = MUSIC_MODELS[useField('musicModel')].maxLyricsLength;
  // Local to this box, so it starts collapsed again after each mount. The stylesheet can react to
  // it through data-expanded.
  const [isExpanded, setExpanded] = useState(false);
  const toggleLabel = isExpanded ? '收起' : '展开';

  return (
    <div className="vm-text-box" data-expanded={isExpanded}>
      <textarea
        className="field"
        rows={7}
        aria-label={t('simple_lyrics_title')}
        placeholder={t('lyrics_manual_ph')}
        maxLength={limit}
        spellCheck={false}
        value={lyrics}
        // Edited AI lyrics are the user's own work, too.
        onChange={(event) => updateForm({ lyrics: event.target.value, lyricsGeneratedByAi: false })}
      />
      <div className="vm-text-foot">
        {t('lyrics_foot')}
        <Counter text={lyrics} limit={limit} />
        <button
          type="button"
          className="icon-button"
          title={toggleLabel}
          aria-label={toggleLabel}
          onClick={() => setExpanded(!isExpanded)}
        >
          <FormIcon path={isExpanded ? COLLAPSE_PATH : EXPAND_PATH} />
        </button>
      </div>
    </div>
  );
}
