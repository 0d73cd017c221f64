import { useTranslation } from 'react-i18next';
import type { ChartPoint } from '@/services/insight/model/lifeChart/chart';
import {
  type PointTexts,
  parseDecimal,
  parsePoint,
  parseXInput,
} from '@/services/insight/model/lifeChart/notation';
import { useKeptState } from '@/state/keptState';
import { Field, FormDialog } from './FormDialog';

interface AddPointModalProps {
  chartId: string;
  initial: PointTexts;
  onConfirm(point: ChartPoint): void;
  onClose(): void;
}

export function AddPointModal({ chartId, initial, onConfirm, onClose }: AddPointModalProps) {
  const { t } = useTranslation('simulator');
  /** A point that was being added at another place is ignored. */
  const [kept, keep, forget] = useKeptState<{ place: PointTexts; texts: PointTexts } | undefined>(
    `life-new-point:${chartId}`,
    undefined,
  );
  const isKept = kept?.place.x === initial.x && kept.place.y === initial.y;
  const texts = isKept ? kept.texts : initial;
  const edit = (change: Partial<PointTexts>) => keep({ place: initial, texts: { ...texts, ...change } });
  const point = parsePoint(texts);
  const needsOnlyValue = initial.x !== '' && initial.y === '';
  return (
    <FormDialog
      title={t('modal_point_title')}
      confirmLabel={t('btn_confirm')}
      isResumed={isKept}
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
          autoFocus={!needsOnlyValue}
          label={t('label_time_year_month')}
          value={texts.x}
          aria-invalid={texts.x !== '' && parseXInput(texts.x) === null}
          onText={(x) => edit({ x })}
        />
        <Field
          autoFocus={needsOnlyValue}
          label={t('label_value')}
          placeholder={t('placeholder_value')}
          value={texts.y}
          aria-invalid={texts.y !== '' && parseDecimal(texts.y) === null}
          onText={(y) => edit({ y })}
        />
      </div>
    </FormDialog>
  );
}
