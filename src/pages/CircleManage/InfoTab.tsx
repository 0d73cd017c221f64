/*
 * Renders an editor with its own save button for each entry of FIELDS. The typed text, the saving
 * state and the conflict question live in management.texts, so they are kept while another tab is
 * open.
 */
import { useTranslation } from 'react-i18next';
import type { CircleManagement } from './useCircleManagement';

/**
 * Each field name must exist in management.texts and have its title, placeholder and save texts.
 * The const assertion keeps the names literal, so that the compiler can check such keys.
 */
const FIELDS = [
  { field: 'slogan', Input: 'input', limits: { maxLength: 50 } },
  { field: 'announcement', Input: 'textarea', limits: { rows: 4 } },
  { field: 'description', Input: 'textarea', limits: { rows: 4, maxLength: 500 } },
] as const;

export function InfoTab({ management }: { management: CircleManagement }) {
  const { t } = useTranslation('circles');
  return FIELDS.map(({ field, Input, limits }) => {
    const { text, setText, save, isSaving, conflictQuestion } = management.texts[field];
    return (
      <section key={field} className="circle-manage-text">
        <h2 className="circle-manage-section">{t(`manage_section_${field}`)}</h2>
        <Input
          {...limits}
          className="field"
          aria-label={t(`manage_section_${field}`)}
          placeholder={t(`manage_placeholder_${field}`)}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
        <button type="button" className="button button--small" disabled={isSaving} onClick={save}>
          {t(`manage_save_${field}`)}
        </button>
        {conflictQuestion}
      </section>
    );
  });
}
