import { createElement } from '@/lib/dom/createElement';
import { colorFor, isPlain, type LifeChart } from '@/services/insight/model/lifeChart/chart';
import { toggled } from '@/services/insight/model/lifeChart/chartList';
import { type ChartStore, MIN_MERGED } from '@/services/insight/model/lifeChart/chartStore';
import {
  type PointTexts,
  parseDecimal,
  parsePoint,
  parsePoints,
  parseXInput,
  parseYears,
  pointRows,
} from '@/services/insight/model/lifeChart/notation';
import { iconButton } from '../shared/controls';
import { createField, openModal } from './modal';

export interface Editor {
  store: ChartStore;
  /** Runs an edit and tells the user that it was saved. */
  save(edit: () => void): true;
  /** The same for an edit that adds a chart, which is then scrolled to. */
  add(edit: () => void): true;
}

const parseOptionalYears = (text: string) => (text ? parseYears(text) : 0);

export function openCreateModal({ store, add }: Editor): void {
  const name = createField('图表名称', { placeholder: '输入名称...' });
  const start = createCheckedField('开始时间', '', parseOptionalYears, '如: 0');
  const end = createCheckedField('结束时间', '', parseOptionalYears, '如: 80');
  const texts = () => ({ name: name.input.value, start: start.input.value, end: end.input.value });
  openModal({
    title: '创建新图表',
    hint: '请输入模拟人生的时间段（例如：9 表示 9 岁）',
    content: [name.element, createElement('div', 'life-field-pair', start.element, end.element)],
    confirmLabel: '创建',
    focus: name.input,
    onConfirm: () => add(() => store.create(texts(), (position) => `图表 ${position}`)),
  });
}

export function openMergeModal({ store, add }: Editor): void {
  let mergeSelected: string[] = [];
  const rows = store
    .getState()
    .charts.filter(isPlain)
    .map(({ id, name, points }, index) => {
      const box = createElement('input', '');
      box.type = 'checkbox';
      box.addEventListener('change', () => {
        mergeSelected = toggled(mergeSelected, id);
        confirm.disabled = mergeSelected.length < MIN_MERGED;
      });
      const dot = createElement('i', '');
      dot.style.background = colorFor(index).main;
      const count = createElement('small', '', `(${points.length} 点)`);
      return createElement('label', 'life-merge-row', box, dot, createElement('span', '', name), count);
    });
  const confirm = openModal({
    title: '叠加合并图表',
    hint: '选择两个或以上图表进行波形叠加',
    content: [
      rows.length < MIN_MERGED
        ? createElement('p', 'life-dialog-warning', '至少需要 2 个非合并图表')
        : createElement('div', 'life-dialog-list', ...rows),
    ],
    confirmLabel: '合并生成',
    onConfirm: () => add(() => store.merge(mergeSelected)),
  });
  confirm.disabled = true;
}

export function openAddPointModal(
  { store, save }: Editor,
  chart: LifeChart,
  initial: PointTexts = { x: '', y: '' },
): void {
  const x = createCheckedField('时间 (年.月)', initial.x, parseXInput);
  const y = createCheckedField('幅度 (数值)', initial.y, parseDecimal, '输入数值');
  openModal({
    title: '添加数据点',
    content: [createElement('div', 'life-field-pair', x.element, y.element)],
    confirmLabel: '确认',
    focus: initial.x && !initial.y ? y.input : x.input,
    onConfirm() {
      const point = parsePoint({ x: x.input.value, y: y.input.value });
      return point !== null && save(() => store.addPoint(chart, point));
    },
  });
}

function createCheckedField(
  label: string,
  value: string,
  parse: (text: string) => number | null,
  placeholder = '',
) {
  const field = createField(label, { value, placeholder });
  field.input.addEventListener('input', () => {
    field.input.ariaInvalid = String(parse(field.input.value) === null);
  });
  return field;
}

/** Asks which state of the charts to keep that were changed both here and in the account. */
export function openConflictModal(conflicts: LifeChart[], onTakeOther: () => void): void {
  const names = conflicts.map(({ name }) => name).join('、');
  openModal({
    title: '内容在别处也改过',
    hint: '这份内容在其他设备或页面上也被修改了。要保留哪一份？另一份会被替换。',
    content: [createElement('p', 'life-dialog-hint', `不同之处：${names}`)],
    cancelLabel: '保留本机的',
    confirmLabel: '改用另一份',
    onConfirm() {
      onTakeOther();
      return true;
    },
  });
}

export function openPointsManager({ store, save }: Editor, chart: LifeChart): void {
  const list = createElement('div', 'life-dialog-list');

  function noteWhenEmpty(): void {
    if (!list.firstChild) list.append(createElement('p', 'life-dialog-hint', '暂无数据点'));
  }

  const rows = pointRows(chart.points).map((texts) => {
    const x = createCheckedField('时间', texts.x, parseXInput);
    const y = createCheckedField('幅度', texts.y, parseDecimal);
    const remove = iconButton('bin', '删除', () => {
      element.remove();
      noteWhenEmpty();
    });
    const element: HTMLElement = list.appendChild(
      createElement('div', 'life-point-row', x.element, y.element, remove),
    );
    return () => (element.isConnected ? [{ x: x.input.value, y: y.input.value }] : []);
  });
  noteWhenEmpty();
  openModal({
    title: '管理数据点',
    content: [list],
    cancelLabel: '关闭',
    confirmLabel: '保存修改',
    onConfirm() {
      const points = parsePoints(rows.flatMap((read) => read()));
      if (points) return save(() => store.replacePoints(chart, points));
      list.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus();
      return false;
    },
  });
}
