/*
 * Supplies the SVG building blocks of the animated icons. VectorIcon sets up the coordinate
 * system, a glow filter and a halo gradient that its children refer to by id. Loop is the one
 * place that emits animation elements for an attribute; Pulse, Ripple and Sparkle combine several
 * Loops with the same timing, so radius or position stays in step with opacity.
 */
import type { ReactNode } from 'react';

/**
 * `name` must be unique on the page, because SVG ids are shared by the whole document. Each of the
 * `blurLayers` stacks the same blur once more beneath the sharp drawing, which strengthens the
 * glow.
 */
interface IconProps {
  /** The prefix of the ids `<name>-glow` (a filter) and `<name>-halo` (a fill). */
  name: string;
  haloColor: string;
  blur: number;
  blurLayers?: number;
  children: ReactNode;
}

/** A drawing of 200 × 200 units with its origin at the centre. */
export function VectorIcon({ name, haloColor, blur, blurLayers = 1, children }: IconProps) {
  return (
    <svg viewBox="-100 -100 200 200" aria-hidden="true">
      <filter id={`${name}-glow`} filterUnits="userSpaceOnUse" x="-100" y="-100" width="200" height="200">
        <feGaussianBlur stdDeviation={blur} result="blur" />
        <feMerge>
          {Array.from({ length: blurLayers }, (_, layer) => (
            <feMergeNode key={layer} in="blur" />
          ))}
          <feMergeNode in="SourceGraphic" />
        </feMerge>
      </filter>
      <radialGradient id={`${name}-halo`}>
        <stop stopColor={haloColor} stopOpacity="0.45" />
        <stop offset="1" stopColor={haloColor} stopOpacity="0" />
      </radialGradient>
      {children}
    </svg>
  );
}

interface Timing {
  seconds: number;
  delay?: number;
}

/**
 * `values` is a list separated by semicolons. `keyTimes`, if given, needs one entry per value,
 * rising from 0 to 1; without it the values are spread evenly.
 */
interface LoopProps extends Timing {
  attribute: string;
  values: string;
  keyTimes?: string;
}

/** Animates an attribute of its parent in an endless loop. */
export function Loop({ attribute, seconds, delay = 0, ...frames }: LoopProps) {
  const timing = { dur: `${seconds}s`, begin: `${delay}s`, repeatCount: 'indefinite', ...frames };
  // Transforms need their own element. `additive="sum"` adds to the parent's `transform` and to
  // earlier Loops; without it a rotation would discard a static scale, and a scale would discard a
  // translation.
  return ['translate', 'scale', 'rotate'].includes(attribute) ? (
    <animateTransform attributeName="transform" type={attribute} additive="sum" {...timing} />
  ) : (
    <animate attributeName={attribute} {...timing} />
  );
}

interface PulseProps extends Timing {
  fill: string;
  radii: string;
  opacities?: string;
}

export function Pulse({ fill, radii, opacities, ...timing }: PulseProps) {
  return (
    <circle fill={fill}>
      <Loop attribute="r" values={radii} {...timing} />
      {opacities && <Loop attribute="opacity" values={opacities} {...timing} />}
    </circle>
  );
}

interface RippleProps extends Timing {
  color: string;
  radii: string;
  opacity: number;
}

export function Ripple({ color, radii, opacity, ...timing }: RippleProps) {
  // The circle has no radius of its own, so nothing shows until a delayed animation begins.
  return (
    <circle fill="none" stroke={color} strokeWidth="1.2">
      <Loop attribute="r" values={radii} {...timing} />
      <Loop attribute="opacity" values={`${opacity};0`} {...timing} />
    </circle>
  );
}

/** A dot that rises by `rise` units and falls again. */
export function Sparkle({ x, y, rise, ...timing }: Timing & { x: number; y: number; rise: number }) {
  // The base opacity of 0 hides the dot during its delay. SVG's y axis points down, so rising
  // means subtracting: y 34 and rise 24 give `34;10;34`.
  return (
    <circle cx={x} cy={y} r="1.8" fill="#fff" opacity="0">
      <Loop attribute="cy" values={`${y};${y - rise};${y}`} {...timing} />
      <Loop attribute="opacity" values="0;1;0" {...timing} />
    </circle>
  );
}
