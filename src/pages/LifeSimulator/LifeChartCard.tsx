import { type CSSProperties, memo, type PointerEvent, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { dragToSort } from '@/lib/gestures/dragToSort';
import { colorFor, getChartRange, isPlain, type LifeChart } from '@/services/insight/model/lifeChart/chart';
import type { ChartStore } from '@/services/insight/model/lifeChart/chartStore';
import type { LifeTheme } from '@/services/insight/model/lifeChart/themes';
import { type ChartView, scrollbarOf, scrollView, zoomView } from '@/services/insight/model/lifeChart/view';
import { ChartCanvas } from './ChartCanvas';
import type { OpenDialog } from './dialogs/ChartDialogs';
import { IconButton, TextButton } from './LifeIcon';
import './styles/card.css';

interface LifeChartCardProps {
  store: ChartStore;
  chart: LifeChart;
  charts: LifeChart[];
  /** The whole range by default. */
  view?: ChartView;
  theme: LifeTheme;
  collapsed: boolean;
  showMarkers: boolean;
  onOpenDialog(dialog: OpenDialog): void;
  onSaved(): void;
}

/**
 * Saves every keystroke, since the page can be left while the field has the focus. If it is left empty, the
 * old name returns.
 */
function NameField({ name, onRename }: { name: string; onRename(text: string): void }) {
  const { t } = useTranslation('simulator');
  const [edit, setEdit] = useState<{ text: string; former: string } | null>(null);
  return (
    <input
      className="life-card-name"
      aria-label={t('label_chart_name')}
      value={edit?.text ?? name}
      onFocus={({ target }) => target.select()}
      onChange={({ target }) => {
        const former = edit?.former ?? name;
        setEdit({ text: target.value, former });
        onRename(target.value.trim() || former);
      }}
      onKeyDown={({ key, nativeEvent, currentTarget }) => {
        if (key === 'Enter' && !nativeEvent.isComposing) currentTarget.blur();
      }}
      onBlur={() => setEdit(null)}
    />
  );
}

export const LifeChartCard = memo(function LifeChartCard(props: LifeChartCardProps) {
  const { store, chart, charts, theme, collapsed, showMarkers, onOpenDialog, onSaved } = props;
  const { t } = useTranslation('simulator');
  const card = useRef<HTMLElement>(null);
  const cancelDrag = useRef<() => void>(null);
  useEffect(() => () => cancelDrag.current?.(), []);

  const { id } = chart;
  const view = props.view ?? getChartRange(chart);
  const { main, light, glow } = colorFor(chart.colorIdx);
  const colors = { '--chart-main': main, '--chart-light': light, '--chart-glow': glow } as CSSProperties;
  const zoom = (direction: 1 | -1) => store.setView(id, zoomView(chart, view, direction));

  function startDrag(press: PointerEvent): void {
    cancelDrag.current?.();
    cancelDrag.current = dragToSort(press, card.current!, (targetId) => store.reorder(id, targetId));
  }

  function remove(): void {
    store.remove(id);
    onSaved();
  }

  return (
    <article ref={card} className="life-card" data-id={id} data-type={chart.type} style={colors}>
      <header>
        <IconButton
          icon="chevron"
          title={t('tooltip_toggle_collapse')}
          aria-expanded={!collapsed}
          onClick={() => store.toggleCollapse(id)}
        />
        <IconButton icon="grip" title={t('tooltip_drag_sort')} data-handle onPointerDown={startDrag} />
        <i className="life-card-mark" />
        <NameField name={chart.name} onRename={(text) => store.rename(id, text)} />
        <IconButton icon="zoomIn" title={t('tooltip_zoom_in')} onClick={() => zoom(1)} />
        <IconButton icon="zoomOut" title={t('tooltip_zoom_out')} onClick={() => zoom(-1)} />
        <i className="life-card-divider" />
        <IconButton icon="bin" title={t('tooltip_delete')} onClick={remove} />
      </header>
      {!collapsed && (
        <div>
          <ChartCanvas
            {...{ store, chart, charts, view, theme, showMarkers }}
            onPickPoint={(initial) => onOpenDialog({ kind: 'point', chart, initial })}
          />
          <input
            type="range"
            className="life-scrollbar"
            aria-label={t('label_time')}
            {...scrollbarOf(chart, view)}
            onChange={({ target }) => store.setView(id, scrollView(chart, view, target.valueAsNumber))}
          />
          {isPlain(chart) && (
            <footer>
              <TextButton
                icon="add"
                onClick={() => onOpenDialog({ kind: 'point', chart, initial: { x: '', y: '' } })}
              >
                {t('btn_add_point')}
              </TextButton>
              <TextButton icon="list" onClick={() => onOpenDialog({ kind: 'manager', chart })}>
                {t('btn_manage')} ({chart.points.length})
              </TextButton>
            </footer>
          )}
        </div>
      )}
    </article>
  );
});
