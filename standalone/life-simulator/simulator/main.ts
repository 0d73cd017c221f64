import { createElement } from '@/lib/dom/createElement';
import { createToast } from '@/lib/dom/createToast';
import { isFramed } from '@/lib/dom/frameMessages';
import { keepFocus } from '@/lib/dom/keepFocus';
import { onResizeSettled } from '@/lib/dom/onResizeSettled';
import '@/lib/gestures/guardDoubleTaps';
import '@/pages/LifeSimulator/styles/page.css';
import '@/pages/LifeSimulator/styles/surface.css';
import { createChartStore, UNDO_MAX } from '@/services/insight/model/lifeChart/chartStore';
import { createChartSync } from '@/services/insight/model/lifeChart/chartSync';
import { guideUrl } from '@/services/insight/model/lifeChart/themes';
import { createIcon, textButton } from '../shared/controls';
import '../shared/document.css';
import { createThemeSwitch, currentTheme } from '../shared/theme';
import './boot.css';
import { createChartArea } from './chartArea';
import { type Editor, openConflictModal, openCreateModal, openMergeModal } from './dialogs';
import { connectHost } from './host';

const TOAST_MS = 1200;
const RESIZE_DELAY_MS = 120;

keepFocus();

const store = createChartStore();
const sync = createChartSync(store);
const toast = createToast('life-toast', TOAST_MS);

function showSaveToast(message: string, isError = false): void {
  toast.element.classList.toggle('is-error', isError);
  toast.show(message);
}

function showSaved(): void {
  const { isKept } = store.getState();
  showSaveToast(isKept ? '已保存 ✓' : '设备空间已满，未保存', !isKept);
}

const editor: Editor = {
  store,
  save(edit) {
    edit();
    showSaved();
    return true;
  },
  add: (edit) =>
    editor.save(() => {
      edit();
      chartArea.scrollToEnd();
    }),
};
const chartArea = createChartArea(editor);
const themeSwitch = createThemeSwitch(chartArea.update, () => host?.toggleTheme());

const undoButton = textButton('undo', '撤销', () => {
  store.undo();
  showSaveToast('已撤销');
});

function updateUndoBtn(): void {
  const steps = store.getState().undoStack.length;
  undoButton.disabled = steps === 0;
  undoButton.title = steps ? `撤销 (${steps}/${UNDO_MAX})` : '无可撤销操作';
}

function globalSave(): void {
  store.saveLocally();
  const { charts } = store.getState();
  if (host) {
    sync.markSent(charts);
    host.save(charts);
  } else showSaved();
}

function createPage(): HTMLElement {
  const newChart = textButton('add', '新建图表', () => openCreateModal(editor));
  newChart.classList.add('life-button--primary');
  const merge = textButton('merge', '叠加合并', () => openMergeModal(editor));
  const guide = textButton('guide', '说明', () => window.top?.location.assign(guideUrl(currentTheme())));
  const title = createElement('h1', '', '人生模拟器');
  const header = createElement(
    'header',
    'life-header',
    createElement('div', 'life-title-row', createIcon('logo'), title, toast.element, themeSwitch.button),
    createElement('div', 'life-toolbar', newChart, merge, textButton('save', '全局保存', globalSave)),
  );
  return createElement(
    'main',
    'life-page',
    header,
    chartArea.element,
    createElement('div', 'life-floating', undoButton, guide),
  );
}

function joinHostCharts(saved: unknown[]): void {
  const conflicts = sync.join(saved);
  if (conflicts.length > 0) openConflictModal(conflicts, () => sync.join(saved, 'other'));
}

function boot(hostCharts: unknown[]): void {
  themeSwitch.applyTheme(currentTheme());
  const saved = hostCharts.length > 0 ? hostCharts : null;
  sync.load(saved);
  if (saved) joinHostCharts(saved);
  requestAnimationFrame(() => document.body.classList.remove('app-booting'));
}

function onSaveResult(ok: boolean, message: string): void {
  if (ok) store.saveLocally();
  showSaveToast(ok ? '已同步 ✓' : message || '保存失败', !ok);
}

document.body.classList.toggle('app-booting', isFramed());
document.body.append(createPage());
store.subscribe(chartArea.update);
store.subscribe(updateUndoBtn);
onResizeSettled(RESIZE_DELAY_MS, chartArea.update);

const host = isFramed() ? connectHost({ onInit: boot, onTheme: themeSwitch.applyTheme, onSaveResult }) : null;
if (!host) boot([]);
