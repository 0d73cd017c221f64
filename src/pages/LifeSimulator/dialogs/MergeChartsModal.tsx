import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { colorFor, isPlain, type LifeChart } from '@/services/insight/model/lifeChart/chart';
import { toggled } from '@/services/insight/model/lifeChart/chartList';
import { MIN_MERGED } from '@/services/insight/model/lifeChart/chartStore';
import { FormDialog } from './FormDialog';

interface MergeChartsModalProps {
  charts: LifeChart[];
  onConfirm(ids: string[]): void;
  onClose(): void;
}

export function MergeChartsModal({ charts, onConfirm, onClose }: MergeChartsModalProps) {
  const { t } = useTranslation('simulator');
  const [selected, setSelected] = useState<string[]>([]);
  const eligible = charts.filter(isPlain);
  return (
    <FormDialog
      title={t('modal_merge_title')}
      hint={t('modal_merge_hint')}
      confirmLabel={t('btn_merge_generate')}
      canConfirm={selected.length >= MIN_MERGED}
      onConfirm={() => onConfirm(selected)}
      onClose={onClose}
    >
      {eligible.length < MIN_MERGED ? (
        <p className="life-dialog-warning">{t('modal_merge_min_warning')}</p>
      ) : (
        <div className="life-dialog-list">
          {eligible.map(({ id, name, points }, index) => (
            <label key={id} className="life-merge-row">
              <input
                type="checkbox"
                checked={selected.includes(id)}
                onChange={() => setSelected(toggled(selected, id))}
              />
              <i style={{ background: colorFor(index).main }} />
              <span>{name}</span>
              <small>{t('merge_point_count', { n: points.length })}</small>
            </label>
          ))}
        </div>
      )}
    </FormDialog>
  );
}
