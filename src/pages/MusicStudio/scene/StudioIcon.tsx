import type { CSSProperties } from 'react';
import type { StudioTool } from '../model/tools';
import './StudioIcon.css';

const timing = (periodSeconds: number, delaySeconds = 0): CSSProperties => ({
  animationDuration: `${periodSeconds}s`,
  animationDelay: `${delaySeconds}s`,
});

/** A step sequencer's pads, lit and unlit in turn, over two bars. */
const PADS = [9, 21].flatMap((y) => [10, 22, 34].map((x) => ({ x, y })));

function DotGrid() {
  const blink = (order: number) => ({
    className: order % 2 ? 'studio-icon-blink-faint' : 'studio-icon-blink',
    style: timing(2.4, order * 0.3),
  });
  return (
    <svg className="studio-icon studio-icon-swing" width="44" height="44" aria-hidden="true">
      {PADS.map(({ x, y }, order) => (
        <circle key={`${x}-${y}`} cx={x} cy={y} r="3" fill="currentColor" stroke="none" {...blink(order)} />
      ))}
      <path d="M8 34h15" strokeWidth="2.5" {...blink(PADS.length)} />
      <path d="M28 34h8" strokeWidth="2.5" {...blink(PADS.length + 1)} />
    </svg>
  );
}

interface SwellingCircleProps {
  center: number;
  radius: number;
  growth: number;
  style: CSSProperties;
}

function SwellingCircle({ center, radius, growth, style }: SwellingCircleProps) {
  const swell = { ...style, '--swell': (radius + growth) / radius } as CSSProperties;
  return <circle className="studio-icon-swell" cx={center} cy={center} r={radius} style={swell} />;
}

function Ripple() {
  return (
    <svg className="studio-icon" width="50" height="50" aria-hidden="true">
      <SwellingCircle center={25} radius={7} growth={5} style={timing(2.6)} />
      <SwellingCircle center={25} radius={13} growth={4} style={timing(2.6, 0.4)} />
      <SwellingCircle center={25} radius={19} growth={3} style={timing(2.6, 0.8)} />
      <circle
        className="studio-icon-blink"
        cx="25"
        cy="25"
        r="2.5"
        fill="currentColor"
        stroke="none"
        style={timing(3)}
      />
      <path
        className="studio-icon-blink"
        d="M33 2.4a24 24 0 0 1 14.6 14.6"
        strokeWidth="2"
        style={timing(3)}
      />
    </svg>
  );
}

function Rings() {
  return (
    <svg className="studio-icon" width="58" height="58" aria-hidden="true">
      <SwellingCircle center={29} radius={17} growth={3} style={timing(3.2)} />
      <SwellingCircle center={29} radius={11} growth={3} style={timing(2.8)} />
      <circle cx="29" cy="29" r="6" />
      <circle
        className="studio-icon-blink"
        cx="29"
        cy="29"
        r="2"
        fill="currentColor"
        stroke="none"
        style={timing(2)}
      />
      <path d="M7 19a24 24 0 0 0 0 20M51 19a24 24 0 0 1 0 20" strokeWidth="1.6" />
    </svg>
  );
}

const ICONS = { dots: DotGrid, ripple: Ripple, rings: Rings };

export function StudioIcon({ kind }: { kind: StudioTool['icon'] }) {
  const Icon = ICONS[kind];
  return <Icon />;
}
