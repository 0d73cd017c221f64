import { createButton, createElement } from '@/lib/dom/createElement';
import '@/lib/gestures/guardDoubleTaps';
import { createChartColumn, renderBaziDetail } from '@/services/insight/model/baziChart/column';
import { labelledValue, renderFooter } from '@/services/insight/model/baziChart/sections';
import { type ChartTheme, themeLabels } from '@/services/insight/model/baziChart/themes';
import { setRootTheme } from './page';
import sampleChart from './sampleChart.json';

/** Fixed, so that the same luck cycle is always marked. */
const SAMPLE_YEAR = 2026;
const THEMES: ChartTheme[] = ['light', 'dark', 'celestial'];

const buttons = THEMES.map((theme) => createButton('', () => setTheme(theme), themeLabels[theme]));

function setTheme(theme: ChartTheme): void {
  for (const [index, button] of buttons.entries())
    button.setAttribute('aria-pressed', String(THEMES[index] === theme));
  setRootTheme(theme);
}

const column = createChartColumn();
column.classList.add('sample-chart');
renderBaziDetail(column, sampleChart, SAMPLE_YEAR);
column.querySelector('#info-row')?.append(labelledValue('节气', '立夏'));
column.querySelector('#bazi-footer')?.replaceChildren(...renderFooter('纳音 · 星运', '探索社区'));
document.body.append(createElement('div', 'sample-themes', ...buttons), column);
setTheme('celestial');
