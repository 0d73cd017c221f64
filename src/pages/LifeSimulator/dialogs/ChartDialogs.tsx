import { useTranslation } from 'react-i18next';
import type { LifeChart } from '@/services/insight/model/lifeChart/chart';
import type { ChartStore } from '@/services/insight/model/lifeChart/chartStore';
import type { PointTexts } from '@/services/insight/model/lifeChart/notation';
import { AddPointModal } from './AddPointModal';
import { CreateChartModal } from './CreateChartModal';
import { MergeChartsModal } from './MergeChartsModal';
import { PointsManagerModal } from './PointsManagerModal';

export type OpenDialog =
  | { kind: 'create' }
  | { kind: 'merge' }
  | { kind: 'point'; chart: LifeChart; initial: PointTexts }
  | { kind: 'manager'; chart: LifeChart };

interface ChartDialogsProps {
  dialog: OpenDialog;
  store: ChartStore;
  onSaved(): void;
  /** Called when there is a new chart, after all others. */
  onAdded(): void;
  onClose(): void;
}

export function ChartDialogs({ dialog, store, onSaved, onAdded, onClose }: ChartDialogsProps) {
  const { t } = useTranslation('simulator');

  function saving<Input>(edit: (input: Input) => void) {
    return (input: Input) => {
      edit(input);
      onClose();
      onSaved();
    };
  }

  const adding = <Input,>(edit: (input: Input) => void) =>
    saving((input: Input) => {
      edit(input);
      onAdded();
    });

  /** Another device may have changed the chart, or deleted it, since the dialog was opened. */
  const newest = (chart: LifeChart) => store.getState().charts.find(({ id }) => id === chart.id) ?? chart;

  switch (dialog.kind) {
    case 'create':
      return (
        <CreateChartModal
          onConfirm={adding((texts) => store.create(texts, (n) => t('chart_default_name', { n })))}
          onClose={onClose}
        />
      );
    case 'merge':
      return (
        <MergeChartsModal
          charts={store.getState().charts}
          onConfirm={adding(store.merge)}
          onClose={onClose}
        />
      );
    case 'point':
      return (
        <AddPointModal
          chartId={dialog.chart.id}
          initial={dialog.initial}
          onConfirm={saving((point) => store.addPoint(newest(dialog.chart), point))}
          onClose={onClose}
        />
      );
    case 'manager':
      return (
        <PointsManagerModal
          chart={newest(dialog.chart)}
          onSave={saving((points) => store.replacePoints(newest(dialog.chart), points))}
          onClose={onClose}
        />
      );
  }
}
