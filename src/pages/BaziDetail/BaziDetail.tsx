import { useTranslation } from 'react-i18next';
import { BaziFrame } from '@/features/insight/BaziFrame/BaziFrame';
import { ChartScreen } from './ChartScreen';
import { useChartTheme } from './useChartTheme';

/** The chart screen in the phone apps. The standalone document draws the chart and has the theme switcher. */
export default function BaziDetail() {
  const { t } = useTranslation('bazi');
  const [theme, setTheme] = useChartTheme();
  return (
    <ChartScreen theme={theme}>
      <BaziFrame title={t('detail_iframe_title')} theme={theme} onThemeChange={setTheme} />
    </ChartScreen>
  );
}
