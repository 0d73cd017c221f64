/*
 * Shows the animated shield on a canvas element that is created once for the module, with the
 * pixel ratio capped at 2.
 */
import { useState } from 'react';
import { createKeptCanvas, KeptCanvas } from '@/lib/canvas/KeptCanvas';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { createShield } from './shield';

const canvas = createKeptCanvas({ className: 'guardian-shield' });

export function GuardianShieldCanvas() {
  // React calls the function passed here on the first render, so later renders keep the same
  // animation state.
  const [draw] = useState(createShield);
  const { ref } = useCanvas({ draw, maxPixelRatio: 2 });
  return <KeptCanvas canvas={canvas} onAttach={ref} />;
}
