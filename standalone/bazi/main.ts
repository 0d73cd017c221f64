import { createButton, createElement } from '@/lib/dom/createElement';
import { onParentMessage, postToParent } from '@/lib/dom/frameMessages';
import '@/lib/gestures/guardDoubleTaps';
import { createChartColumn, renderBaziDetail } from '@/services/insight/model/baziChart/column';
import {
  type ChartTheme,
  isChartTheme,
  nextChartTheme,
  themeLabels,
} from '@/services/insight/model/baziChart/themes';
import { setRootTheme } from './page';

/** The theme that the switcher continues from; an unknown theme from the host doesn't change it. */
let chartTheme: ChartTheme = 'dark';
const column = createChartColumn();
const themeLabel = Object.assign(createElement('span', '', themeLabels[chartTheme]), { id: 'theme-label' });

function applyTheme(theme: string): void {
  if (isChartTheme(theme)) chartTheme = theme;
  themeLabel.textContent = isChartTheme(theme) ? themeLabels[theme] : theme;
  setRootTheme(theme);
}

function cycleTheme(): void {
  applyTheme(nextChartTheme(chartTheme));
  postToParent({ type: 'VESARO_BAZI_THEME_CHANGED', theme: chartTheme });
}

document.body.append(createButton('bazi-theme-switcher', cycleTheme, themeLabel), column);

onParentMessage(({ type, theme, payload }) => {
  if (type === 'VESARO_BAZI_THEME') applyTheme(String(theme));
  else if (type === 'VESARO_BAZI_DETAIL') renderBaziDetail(column, payload ?? {});
});
