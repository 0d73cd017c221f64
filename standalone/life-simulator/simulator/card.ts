import { createElement } from '@/lib/dom/createElement';
import { dragToSort } from '@/lib/gestures/dragToSort';
import '@/pages/LifeSimulator/styles/card.css';
import { watchCanvasGestures } from '@/services/insight/model/lifeChart/canvasGestures';
import { colorFor, isPlain, type LifeChart } from '@/services/insight/model/lifeChart/chart';
import { getView } from '@/services/insight/model/lifeChart/chartStore';
import { drawChart } from '@/services/insight/model/lifeChart/drawChart';
import { scrollbarOf, scrollView, zoomView } from '@/services/insight/model/lifeChart/view';
import { plainSources } from '@/services/insight/model/lifeChart/wave';
import { iconButton, textButton } from '../shared/controls';
import { currentTheme } from '../shared/theme';
import { type Editor, openAddPointModal, openPointsManager } from './dialogs';

function createNameField(onRename: (text: string) => void): HTMLInputElement {
  const field = createElement('input', 'life-card-name');
  field.setAttribute('aria-label', '图表名称');
  field.addEventListener('focus', () => field.select());
  field.addEventListener(
    'keydown',
    ({ key, isComposing }) => key === 'Enter' && !isComposing && field.blur(),
  );
  field.addEventListener('blur', () => onRename(field.value));
  return field;
}

export function createCard(editor: Editor, initial: LifeChart) {
  const { store, save } = editor;
  const { id } = initial;
  let chart = initial;
  let drawnFrom: unknown[] = [];
  const view = () => getView(store.getState(), chart);

  const collapse = iconButton('chevron', '折叠/展开', () => store.toggleCollapse(id));
  const handle = iconButton('grip', '长按拖动排序');
  handle.dataset.handle = '';
  handle.addEventListener('pointerdown', (press) =>
    dragToSort(press, element, (targetId) => save(() => store.reorder(id, targetId))),
  );
  const name = createNameField((text) => save(() => store.rename(id, text)));
  const header = createElement(
    'header',
    '',
    collapse,
    handle,
    createElement('i', 'life-card-mark'),
    name,
    iconButton('zoomIn', '放大', () => store.setView(id, zoomView(chart, view(), 1))),
    iconButton('zoomOut', '缩小', () => store.setView(id, zoomView(chart, view(), -1))),
    createElement('i', 'life-card-divider'),
    iconButton('bin', '删除', () => save(() => store.remove(id))),
  );

  const canvas = createElement('canvas', '');
  const scrollbar = createElement('input', 'life-scrollbar');
  scrollbar.type = 'range';
  scrollbar.setAttribute('aria-label', '时间');
  scrollbar.addEventListener('input', () =>
    store.setView(id, scrollView(chart, view(), scrollbar.valueAsNumber)),
  );
  const manageLabel = new Text();
  const footer = createElement(
    'footer',
    '',
    textButton('add', '添加点', () => openAddPointModal(editor, chart)),
    textButton('list', manageLabel, () => openPointsManager(editor, chart)),
  );
  const body = createElement(
    'div',
    '',
    createElement('div', 'life-canvas', canvas),
    scrollbar,
    isPlain(chart) && footer,
  );

  const element = createElement('article', 'life-card', header, body);
  Object.assign(element.dataset, { id, type: chart.type });
  for (const [part, color] of Object.entries(colorFor(chart.colorIdx)))
    element.style.setProperty(`--chart-${part}`, color);

  return {
    id,
    element,
    dispose: watchCanvasGestures(canvas, store, id, (texts) => openAddPointModal(editor, chart, texts)),

    /** Redraws only when something that the canvas shows has changed. */
    update(latest: LifeChart): void {
      chart = latest;
      const { charts, viewStates, collapsedCharts, activeNodeCharts } = store.getState();
      const [theme, showMarkers] = [currentTheme(), activeNodeCharts.includes(id)];
      body.hidden = collapsedCharts.includes(id);
      collapse.setAttribute('aria-expanded', String(!body.hidden));
      if (document.activeElement !== name) name.value = chart.name;
      manageLabel.data = `管理 (${chart.points.length})`;

      const inputs = [
        chart,
        viewStates.get(id),
        theme,
        showMarkers,
        body.clientWidth,
        ...plainSources(chart, charts),
      ];
      if (inputs.length === drawnFrom.length && inputs.every((input, index) => input === drawnFrom[index]))
        return;
      drawnFrom = inputs;
      Object.assign(scrollbar, scrollbarOf(chart, view()));
      drawChart(canvas, { chart, charts, view: view(), theme, showMarkers });
    },
  };
}
