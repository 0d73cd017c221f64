/*
 * Builds the column of a chart in two steps: first a fixed frame of headings and empty sections,
 * then their contents. The section ids connect the two, so an id changed in one place must be
 * changed in the other. Filling can be repeated, as it replaces what the sections held.
 */
import { createElement } from '@/lib/dom/createElement';
import { mouseScroll } from '@/lib/gestures/mouseScroll';
import { isRecord } from '@/lib/values';
import { text } from '../baziData';
import {
  renderChart,
  renderDayun,
  renderFooter,
  renderInfoRow,
  renderMetaGrid,
  renderMingzao,
  renderRelations,
  renderShensha,
} from './sections';

const CYCLES_PER_ROW = 5;

const section = (id: string, className: string) => Object.assign(createElement('div', className), { id });
const heading = (title: string) => createElement('h2', 'bazi-section-head', title);

function luckCycles(): HTMLElement {
  const row = createElement(
    'div',
    'bazi-luck',
    section('dayun-strip-1', 'bazi-cycles'),
    section('dayun-strip-2', 'bazi-cycles'),
  );
  // The listener sits on the element around both strips, so one covers presses in either.
  row.addEventListener('pointerdown', mouseScroll.onPointerDown);
  return row;
}

/** The header and the empty sections of a chart. */
export const createChartColumn = (): HTMLElement =>
  createElement(
    'article',
    'bazi-column',
    createElement(
      'header',
      'bazi-header',
      createElement('div', 'bazi-brand', 'VESARO · 探索社区'),
      createElement('h1', '', 'BAZI 详批排盘'),
      createElement('div', 'bazi-label', '四柱 · 十神 · 藏干 · 神煞 · 刑冲合会'),
    ),
    section('info-row', 'bazi-info'),
    section('bazi-chart', 'bazi-pillars'),
    section('chart-meta-grid', 'bazi-meta'),
    section('mingzao-grid', 'bazi-mingzao'),
    heading('神 煞'),
    section('shensha-grid', 'bazi-shensha'),
    heading('刑冲合会'),
    section('xchh-grid', 'bazi-relations'),
    heading('大 运'),
    luckCycles(),
    section('bazi-footer', 'bazi-footer'),
  );

/** Fills the column's sections. Values are inserted as text, never as markup. */
export function renderBaziDetail(column: HTMLElement, chart: unknown, year = new Date().getFullYear()): void {
  // Anything but a record leaves the column as it was, including earlier contents.
  if (!isRecord(chart)) return;
  // Rendered once and then split over two strips: eight cycles give 5 and 3, and those after the
  // tenth aren't shown.
  const cycles = renderDayun(chart, year);
  const contents = {
    'info-row': renderInfoRow(chart),
    'bazi-chart': renderChart(chart),
    'chart-meta-grid': renderMetaGrid(chart),
    'mingzao-grid': renderMingzao(chart),
    'shensha-grid': renderShensha(chart),
    'xchh-grid': renderRelations(chart),
    'dayun-strip-1': cycles.slice(0, CYCLES_PER_ROW),
    'dayun-strip-2': cycles.slice(CYCLES_PER_ROW, 2 * CYCLES_PER_ROW),
    'bazi-footer': renderFooter('大运', text(chart.八字)),
  };
  // The search starts at the column, so equal ids elsewhere in the page aren't touched. A section
  // that isn't found is skipped without an error.
  for (const [id, children] of Object.entries(contents))
    column.querySelector(`#${id}`)?.replaceChildren(...children);
}
