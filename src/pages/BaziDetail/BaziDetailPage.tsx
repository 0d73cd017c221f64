import { useEffect, useLayoutEffect, useRef } from 'react';
import { createChartColumn, renderBaziDetail } from '@/services/insight/model/baziChart/column';
import { initStarField } from '@/services/insight/model/baziChart/starField';
import { nextChartTheme, themeLabels } from '@/services/insight/model/baziChart/themes';
import { useAuth } from '@/state/auth';
import { ChartScreen } from './ChartScreen';
import { useChartTheme } from './useChartTheme';
import './chart.css';

function StarField() {
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => initStarField(canvas.current!), []);
  return <canvas ref={canvas} className="bazi-stars" />;
}

function Chart() {
  const chart = useAuth().profile?.bazi_data;
  const scroller = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const column = createChartColumn();
    renderBaziDetail(column, chart);
    scroller.current!.replaceChildren(column);
  }, [chart]);
  return <div ref={scroller} className="bazi-screen-scroller" lang="zh-CN" />;
}

/** The chart screen of browsers, drawn in the app itself. */
export default function BaziDetailPage() {
  const [theme, setTheme] = useChartTheme();

  useEffect(() => {
    document.documentElement.setAttribute('data-theme', theme);
    return () => document.documentElement.removeAttribute('data-theme');
  }, [theme]);

  return (
    <ChartScreen theme={theme}>
      {theme === 'celestial' && <StarField />}
      <div className="bazi-nebula" />
      <Chart />
      <button type="button" className="bazi-theme-switcher" onClick={() => setTheme(nextChartTheme(theme))}>
        {themeLabels[theme]}
      </button>
    </ChartScreen>
  );
}
