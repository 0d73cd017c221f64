import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ChartPoint } from '@/services/insight/model/lifeChart/chart';
import { type PointTexts, parsePoint } from '@/services/insight/model/lifeChart/notation';
import { Field, FormDialog } from './FormDialog';

interface AddPointModalProps {
  initial: PointTexts;
  onConfirm(point: ChartPoint): void;
  onClose(): void;
}

export function AddPointModal({ initial, onConfirm, onClose }: AddPointModalProps) {
  const { t } = useTranslation('simulator');
  const [x, setX] = useState(initial.x);
  const [y, setY] = useState(initial.y);
  const point = parsePoint({ x, y });
  return (
    <FormDialog
      title={t('modal_point_title')}
      confirmLabel={t('btn_confirm')}
      focus={initial.x && !initial.y ? 'y' : 'x'}
      onConfirm={() => point && onConfirm(point)}
      onClose={onClose}
    >
      <div className="life-field-pair">
        <Field name="x" label={t('label_time_year_month')} value={x} onText={setX} />
        <Field
          name="y"
          label={t('label_value')}
          placeholder={t('placeholder_value')}
          value={y}
          onText={setY}
        />
      </div>
    </FormDialog>
  );
}
