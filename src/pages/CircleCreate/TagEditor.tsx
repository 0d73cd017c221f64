import { useId, useState } from 'react';
import { useTranslation } from 'react-i18next';

const MAX_TAGS = 5;

interface TagEditorProps {
  tags: string[];
  onChange: (tags: string[]) => void;
  onRefusal: (reason: 'limit' | 'duplicate') => void;
}

export function TagEditor({ tags, onChange, onRefusal }: TagEditorProps) {
  const { t } = useTranslation('circles');
  const inputId = useId();
  const [input, setInput] = useState('');

  function add(): void {
    const tag = input.trim();
    if (!tag) return;
    if (tags.length >= MAX_TAGS) {
      onRefusal('limit');
    } else if (tags.includes(tag)) {
      onRefusal('duplicate');
    } else {
      onChange([...tags, tag]);
      setInput('');
    }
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
          value={input}
          onChange={(event) => setInput(event.target.value)}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
            // Else the same key would press the button of the notice that it opens.
            event.preventDefault();
            add();
          }}
        />
        <button type="button" className="button" onClick={add}>
          {t('create_add_tag')}
        </button>
      </div>
      <ul className="circle-create-tags">
        {tags.map((tag) => (
          <li key={tag}>
            {tag}
            <button
              type="button"
              className="icon-button"
              aria-label={t('create_remove_tag', { name: tag })}
              onClick={() => onChange(tags.filter((other) => other !== tag))}
            >
              ×
            </button>
          </li>
        ))}
      </ul>
    </div>
  );
}
