import { useEffect, useState } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import { useMusicPlayerControls } from '@/state/playerControls';
import { liftAfterNavChange, type Screen } from '../../model/placement';
import { measureScreen, watchScreen } from './measureScreen';

const TOLERANCE_PX = 0.5;

const differs = (one: number, other: number): boolean => Math.abs(one - other) >= TOLERANCE_PX;

const screensDiffer = (one: Screen, other: Screen): boolean =>
  (Object.keys(one) as (keyof Screen)[]).some((length) => differs(one[length], other[length]));

/**
 * The current screen. When the bottom navigation appears or goes, the lift is adjusted so that the
 * player stays in place.
 */
export function useScreen(): Screen {
  const [screen, setScreen] = useState(measureScreen);
  const { liftOffset, setLiftOffset } = useMusicPlayerControls();
  const latest = useLatest({ screen, liftOffset });

  useEffect(
    () =>
      watchScreen((measured) => {
        const before = latest.current;
        if (!screensDiffer(measured, before.screen)) return;
        setScreen(measured);
        const lift = liftAfterNavChange(before.liftOffset, measured, before.screen.navHeight);
        if (differs(lift, before.liftOffset)) setLiftOffset(lift);
      }),
    [latest, setLiftOffset],
  );

  return screen;
}
