import type { CSSProperties, ReactNode } from 'react';
import { scatterOffset } from '../model/scatter';

interface SweepPieceProps {
  seed: number;
  className?: string;
  children?: ReactNode;
}

/** A piece of an entry that flies to its place when the entry has finished entering. */
export function SweepPiece({ seed, className = '', children }: SweepPieceProps) {
  const { x, y, spinDegrees, delaySeconds } = scatterOffset(seed);
  const style = {
    '--sweep-from': `translate(${x}px, ${y}px) rotate(${spinDegrees}deg)`,
    transitionDelay: `${delaySeconds}s`,
  } as CSSProperties;

  return (
    <span className={`studio-piece ${className}`.trim()} style={style}>
      {children}
    </span>
  );
}
