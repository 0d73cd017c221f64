import { useCallback, useEffect, useRef, useState } from 'react';
import { useLatest } from '@/lib/react/useLatest';

const FADE_AFTER_MS = 2600;

/** Shows the controls while the viewer is active. Afterwards they fade, if `mayFade` allows it. */
export function useFadingControls(mayFade: boolean) {
  const [visible, setVisible] = useState(true);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const mayFadeNow = useLatest(mayFade);

  const show = useCallback(() => {
    clearTimeout(timer.current);
    setVisible(true);
    if (mayFadeNow.current) timer.current = setTimeout(() => setVisible(false), FADE_AFTER_MS);
  }, [mayFadeNow]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: starting and stopping show the controls.
  useEffect(() => {
    show();
    return () => clearTimeout(timer.current);
  }, [mayFade, show]);

  return { visible, show };
}
