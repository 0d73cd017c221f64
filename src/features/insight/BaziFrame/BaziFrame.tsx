import { useEffect } from 'react';
import { useFrameLink } from '@/lib/react/useFrameLink';
import { isNativePlatform } from '@/platform/bridge';
import { type ChartTheme, isChartTheme } from '@/services/insight/model/baziChart/themes';
import { useAuth } from '@/state/auth';
import './BaziFrame.css';

interface BaziFrameProps {
  title: string;
  theme: ChartTheme;
  /** Called when the user taps the theme switcher inside the frame. */
  onThemeChange?: (theme: ChartTheme) => void;
}

/** The user's chart, rendered by a standalone document in a frame. */
export function BaziFrame({ title, theme, onThemeChange }: BaziFrameProps) {
  const chart = useAuth().profile?.bazi_data;
  const { post, frameProps } = useFrameLink((message) => {
    if (message.type === 'VESARO_BAZI_THEME_CHANGED' && isChartTheme(message.theme))
      onThemeChange?.(message.theme);
  });

  useEffect(() => post?.({ type: 'VESARO_BAZI_THEME', theme }), [post, theme]);
  useEffect(() => {
    if (chart) post?.({ type: 'VESARO_BAZI_DETAIL', payload: chart });
  }, [post, chart]);

  const source = `/bazi-detail.html${isNativePlatform() ? '?native=1' : ''}`;
  return <iframe {...frameProps} className="bazi-frame" src={source} title={title} />;
}
