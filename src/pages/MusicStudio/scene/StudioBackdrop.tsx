import type { CSSProperties } from 'react';
import './StudioBackdrop.css';

/** By their centres; the first two are the faint blooms in the corners. */
const GLOWS = [
  { x: 380, y: 60, size: 520, color: 'violet', opacity: 0.1 },
  { x: 20, y: 850, size: 600, color: 'violet', opacity: 0.1 },
  { x: 120, y: 148, size: 360, color: 'amber', opacity: 0.3 },
  { x: 201, y: 420, size: 420, color: 'violet', opacity: 0.24 },
  { x: 120, y: 590, size: 300, color: 'cyan', opacity: 0.17 },
  { x: 294, y: 700, size: 330, color: 'blue', opacity: 0.27 },
];

const PLUS = <path d="M-8 0H8M0-8V8" />;
const CROSS = <path d="M-7-7 7 7M7-7-7 7" />;
const RING = <circle r="7.5" />;
const DOT = <circle r="8" fill="currentColor" />;

const MARKS = [
  { x: 78, y: 92, size: 16, shape: PLUS },
  { x: 320, y: 215, size: 14, shape: CROSS },
  { x: 56, y: 420, size: 4, shape: DOT },
  { x: 340, y: 470, size: 18, shape: RING },
  { x: 92, y: 700, size: 14, shape: PLUS },
  { x: 300, y: 770, size: 5, shape: DOT },
];

/** What lies behind the entries: glows, drifting marks, and the trail from the audio lab to the cover tool. */
export function StudioBackdrop() {
  return (
    <div className="studio-backdrop" aria-hidden="true">
      {GLOWS.map(({ x, y, size, color, opacity }) => {
        const style = {
          left: x,
          top: y,
          width: size,
          height: size,
          opacity,
          '--glow': `var(--studio-${color})`,
        };
        return <span key={y} className="studio-glow" style={style as CSSProperties} />;
      })}
      {MARKS.map(({ x, y, size, shape }, index) => (
        <svg
          key={y}
          className="studio-drifting-mark"
          viewBox="-8 -8 16 16"
          width={size}
          height={size}
          style={{
            left: x,
            top: y,
            animationDuration: `${4 + (index % 3)}s`,
            animationDelay: `${0.4 * index}s`,
          }}
          aria-hidden="true"
        >
          {shape}
        </svg>
      ))}
      <svg className="studio-trail" width="230" height="190" aria-hidden="true">
        <path className="studio-trail-dots" d="M24 14C88 2 156 14 190 56M197 66C216 96 222 128 220 160" />
        <circle className="studio-trail-bend" cx="193.5" cy="61" r="4.5" />
        <circle className="studio-trail-end" cx="220" cy="164" r="3" />
      </svg>
    </div>
  );
}
