import { useTranslation } from 'react-i18next';
import type { ChartTexts } from '@/services/insight/model/lifeChart/chartList';
import { parseYears } from '@/services/insight/model/lifeChart/notation';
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
    value: texts[name],
    onText: (text: string) => setTexts({ ...texts, [name]: text }),
  });
  /**
   * No number inputs: they drop a comma, and make 306 of "30,6". Nor the keypad for decimals: on an iPhone it has no
   * minus sign.
   */
  const bindTime = (name: 'start' | 'end') => ({
    ...bind(name),
    'aria-invalid': texts[name] !== '' && parseYears(texts[name]) === null,
  });
  return (
    <FormDialog
      title={t('modal_create_title')}
      hint={t('modal_create_hint')}
      confirmLabel={t('btn_create')}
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
      <Field
        {...bind('name')}
        autoFocus
        label={t('label_chart_name')}
        placeholder={t('placeholder_chart_name')}
      />
      <div className="life-field-pair">
        <Field
          {...bindTime('start')}
          label={t('label_start_time')}
          placeholder={t('placeholder_start_time')}
        />
        <Field {...bindTime('end')} label={t('label_end_time')} placeholder={t('placeholder_end_time')} />
      </div>
    </FormDialog>
  );
}
