import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useConflictQuestion } from '@/components/overlays/useConflictQuestion';
import type { ChartPoint, LifeChart } from '@/services/insight/model/lifeChart/chart';
import {
  type PointTexts,
  parseDecimal,
  parsePoints,
  parseXInput,
  pointRows,
} from '@/services/insight/model/lifeChart/notation';
import { useKeptEdit } from '@/state/keptState';
import { IconButton } from '../LifeIcon';
import { Field, FormDialog } from './FormDialog';

interface PointsManagerModalProps {
  chart: LifeChart;
  onSave(points: ChartPoint[]): void;
  onClose(): void;
}

export function PointsManagerModal({ chart, onSave, onClose }: PointsManagerModalProps) {
  const { t } = useTranslation('simulator');
  const list = useRef<HTMLDivElement>(null);
  const savedRows = pointRows(chart.points).map((row, key) => ({ ...row, key }));
  const [rows, setRows, forget, keptEdit] = useKeptEdit(`life-points:${chart.id}`, savedRows);
  const edit = (key: number, patch: Partial<PointTexts>) =>
    setRows(rows.map((row) => (row.key === key ? { ...row, ...patch } : row)));

  const points = parsePoints(rows);
  const [save, conflictQuestion] = useConflictQuestion({ points: keptEdit }, () => {
    if (!points) return;
    forget(rows);
    onSave(points);
  });

  function confirm(): void {
    if (points) save();
    else list.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus();
  }

  return (
    <FormDialog
      title={t('modal_manager_title')}
      cancelLabel={t('btn_close')}
      confirmLabel={t('btn_save_changes')}
      isResumed={rows !== savedRows}
      onConfirm={confirm}
      onClose={() => {
        forget();
        onClose();
      }}
    >
      <div ref={list} className="life-dialog-list">
        {rows.map(({ key, x, y }) => (
          <div key={key} className="life-point-row">
            <Field
              label={t('label_time')}
              value={x}
              aria-invalid={parseXInput(x) === null}
              onText={(text) => edit(key, { x: text })}
            />
            <Field
              label={t('label_amplitude')}
              value={y}
              aria-invalid={parseDecimal(y) === null}
              onText={(text) => edit(key, { y: text })}
            />
            <IconButton
              icon="bin"
              title={t('btn_delete_title')}
              onClick={() => setRows(rows.filter((row) => row.key !== key))}
            />
          </div>
        ))}
        {rows.length === 0 && <p className="life-dialog-hint">{t('manager_empty')}</p>}
      </div>
      {conflictQuestion}
    </FormDialog>
  );
}
