import { useTranslation } from 'react-i18next';
import type { ChartPoint } from '@/services/insight/model/lifeChart/chart';
import { type PointTexts, parsePoint } from '@/services/insight/model/lifeChart/notation';
import { useKeptEdit } from '@/state/keptState';
import { Field, FormDialog } from './FormDialog';

interface AddPointModalProps {
  chartId: string;
  initial: PointTexts;
  onConfirm(point: ChartPoint): void;
  onClose(): void;
}

export function AddPointModal({ chartId, initial, onConfirm, onClose }: AddPointModalProps) {
  const { t } = useTranslation('simulator');
  const [texts, setTexts, forget] = useKeptEdit(`life-point:${chartId}`, initial);
  const point = parsePoint(texts);
  return (
    <FormDialog
      title={t('modal_point_title')}
      confirmLabel={t('btn_confirm')}
      focus={initial.x && !initial.y ? 'y' : 'x'}
      isResumed={texts !== initial}
      onConfirm={() => {
        if (!point) return;
        forget();
        onConfirm(point);
      }}
      onClose={() => {
        forget();
        onClose();
      }}
    >
      <div className="life-field-pair">
        <Field
          name="x"
          label={t('label_time_year_month')}
          value={texts.x}
          onText={(x) => setTexts({ ...texts, x })}
        />
        <Field
          name="y"
          label={t('label_value')}
          placeholder={t('placeholder_value')}
          value={texts.y}
          onText={(y) => setTexts({ ...texts, y })}
        />
      </div>
    </FormDialog>
  );
}
