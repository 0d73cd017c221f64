import { useState } from 'react';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { createShield } from './shield';

export function GuardianShieldCanvas() {
  const [draw] = useState(createShield);
  const { ref } = useCanvas({ draw, maxPixelRatio: 2 });
  return <canvas ref={ref} className="guardian-shield" />;
}
