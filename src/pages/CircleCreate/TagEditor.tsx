import { useId } from 'react';
import { useTranslation } from 'react-i18next';

const MAX_TAGS = 5;

export interface Tags {
  tags: string[];
  /** The typed text that isn't added yet. */
  tag?: string;
}

/** The list with the typed tag, or the reason why that can't be added. */
export function withTypedTag({ tags, tag = '' }: Tags): string[] | 'limit' | 'duplicate' {
  const typed = tag.trim();
  if (!typed) return tags;
  if (tags.length >= MAX_TAGS) return 'limit';
  return tags.includes(typed) ? 'duplicate' : [...tags, typed];
}

interface TagEditorProps extends Tags {
  onChange: (changes: Partial<Tags>) => void;
  onRefusal: (reason: 'limit' | 'duplicate') => void;
}

export function TagEditor({ tags, tag = '', onChange, onRefusal }: TagEditorProps) {
  const { t } = useTranslation('circles');
  const inputId = useId();

  function add(): void {
    const added = withTypedTag({ tags, tag });
    if (typeof added === 'string') onRefusal(added);
    else if (added !== tags) onChange({ tags: added, tag: '' });
  }

  return (
    <div>
      <label className="field-label" htmlFor={inputId}>
        {t('create_label_tags')}
      </label>
      <div className="circle-create-tag-input">
        <input
          id={inputId}
          className="field"
          placeholder={t('create_placeholder_tag')}
          value={tag}
          onChange={(event) => onChange({ tag: event.target.value })}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
            // Otherwise the same key press would also press the button of the notice that opens.
            event.preventDefault();
            add();
          }}
        />
        <button type="button" className="button" onClick={add}>
          {t('create_add_tag')}
        </button>
      </div>
      <ul className="circle-create-tags">
        {tags.map((added) => (
          <li key={added}>
            {added}
            <button
              type="button"
              className="icon-button"
              aria-label={t('create_remove_tag', { name: added })}
              onClick={() => onChange({ tags: tags.filter((other) => other !== added) })}
            >
              ×
            </button>
          </li>
        ))}
      </ul>
    </div>
  );
}
