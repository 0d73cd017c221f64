import { type CSSProperties, useState } from 'react';
import { randomBetween } from '@/lib/numbers';
import './BeatConfetti.css';

const PIECES = 44;
const COLORS = ['#ffc857', '#ff8a4c', '#ff5d73', '#ffe8b8', '#f2a93b'];

function createPiece(id: number) {
  const width = randomBetween(5, 12);
  const style = {
    width,
    height: width * 1.6,
    left: `${randomBetween(0, 100)}%`,
    background: COLORS[id % COLORS.length],
    animationDuration: `${randomBetween(1.1, 2)}s`,
    '--drift': `${randomBetween(-60, 60)}px`,
    '--turn': `${randomBetween(720, 1080)}deg`,
  } as CSSProperties;
  return { id, style };
}

export function BeatConfetti() {
  const [pieces, setPieces] = useState(() => Array.from({ length: PIECES }, (_, id) => createPiece(id)));
  const remove = (id: number) => setPieces((falling) => falling.filter((piece) => piece.id !== id));
  return (
    <div className="beat-confetti" aria-hidden="true">
      {pieces.map(({ id, style }) => (
        <i key={id} style={style} onAnimationEnd={() => remove(id)} />
      ))}
    </div>
  );
}
