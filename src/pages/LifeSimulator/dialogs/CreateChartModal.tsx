import { useTranslation } from 'react-i18next';
import type { ChartTexts } from '@/services/insight/model/lifeChart/chartList';
import { useKeptState } from '@/state/keptState';
import { Field, FormDialog } from './FormDialog';

const NO_TEXTS: ChartTexts = { name: '', start: '', end: '' };

export function CreateChartModal({
  onConfirm,
  onClose,
}: {
  onConfirm(texts: ChartTexts): void;
  onClose(): void;
}) {
  const { t } = useTranslation('simulator');
  const [texts, setTexts, forget] = useKeptState('life-chart', NO_TEXTS);
  const bind = (name: keyof ChartTexts) => ({
    name,
    value: texts[name],
    onText: (text: string) => setTexts({ ...texts, [name]: text }),
  });
  return (
    <FormDialog
      title={t('modal_create_title')}
      hint={t('modal_create_hint')}
      confirmLabel={t('btn_create')}
      focus="name"
      isResumed={texts !== NO_TEXTS}
      onConfirm={() => {
        forget();
        onConfirm(texts);
      }}
      onClose={() => {
        forget();
        onClose();
      }}
    >
      <Field {...bind('name')} label={t('label_chart_name')} placeholder={t('placeholder_chart_name')} />
      <div className="life-field-pair">
        <Field
          {...bind('start')}
          type="number"
          label={t('label_start_time')}
          placeholder={t('placeholder_start_time')}
        />
        <Field
          {...bind('end')}
          type="number"
          label={t('label_end_time')}
          placeholder={t('placeholder_end_time')}
        />
      </div>
    </FormDialog>
  );
}
