import { useState } from 'react';
import { chartThemeFor } from '@/services/insight/model/baziChart/themes';
import { useTheme } from '@/state/theme';

/** A theme that was chosen on the chart applies until the app's theme changes. */
export function useChartTheme() {
  const { displayTheme } = useTheme();
  const [followed, setFollowed] = useState(displayTheme);
  const [theme, setTheme] = useState(chartThemeFor(displayTheme));
  if (followed !== displayTheme) {
    setFollowed(displayTheme);
    setTheme(chartThemeFor(displayTheme));
  }
  return [theme, setTheme] as const;
}
