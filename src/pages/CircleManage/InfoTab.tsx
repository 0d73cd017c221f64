import { useTranslation } from 'react-i18next';
import { ConflictDialog } from '@/components/overlays/ConflictDialog';
import type { CircleManagement } from './useCircleManagement';

const FIELDS = [
  { field: 'slogan', Input: 'input', limits: { maxLength: 50 } },
  { field: 'announcement', Input: 'textarea', limits: { rows: 4 } },
  { field: 'description', Input: 'textarea', limits: { rows: 4, maxLength: 500 } },
] as const;

export function InfoTab({ management }: { management: CircleManagement }) {
  const { t } = useTranslation('circles');
  const { conflict } = management;
  const sections = FIELDS.map(({ field, Input, limits }) => (
    <section key={field} className="circle-manage-text">
      <h2 className="circle-manage-section">{t(`manage_section_${field}`)}</h2>
      <Input
        {...limits}
        className="field"
        aria-label={t(`manage_section_${field}`)}
        placeholder={t(`manage_placeholder_${field}`)}
        value={management.textOf(field)}
        onChange={(event) => management.editText(field, event.target.value)}
      />
      <button type="button" className="button button--small" onClick={() => management.saveText(field)}>
        {t(`manage_save_${field}`)}
      </button>
    </section>
  ));
  return (
    <>
      {sections}
      {conflict && (
        <ConflictDialog
          differences={[t(`manage_section_${conflict}`)]}
          onKeepLocal={() => management.saveText(conflict, true)}
          onTakeOther={() => management.takeOtherText(conflict)}
        />
      )}
    </>
  );
}
