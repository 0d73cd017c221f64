import { initStarField } from '@/services/insight/model/baziChart/starField';
import '@/pages/BaziDetail/chartThemes.css';
import '@/pages/BaziDetail/chart.css';
import './page.css';

let stopStarField: (() => void) | null = null;

export function setRootTheme(theme: string): void {
  document.documentElement.dataset.theme = theme;
  stopStarField?.();
  const canvas = document.querySelector<HTMLCanvasElement>('#star-bg-canvas');
  stopStarField = canvas && theme === 'celestial' ? initStarField(canvas) : null;
}
