import type { ReactNode } from 'react';
import { twoDigits } from '@/lib/numbers';
import './ShotFrame.css';

/** A shot's image or video with its number. Inside `data-portrait` it is upright and centred. */
export function ShotFrame({ sequence, children }: { sequence: number; children: ReactNode }) {
  return (
    <div className="mv-shot-frame">
      {children}
      <span className="mv-shot-frame-number">{twoDigits(sequence)}</span>
    </div>
  );
}
