/*
 * Draws an animated flower in layers, from back to front: a pulsing halo, two ripples, four
 * sparkles, six petals, two hexagons and a bright core. The petals, hexagons and core share one
 * group that is scaled to 0.7, glows and sways by 6 degrees to either side. The gradient and
 * filter ids start with the name given to VectorIcon, so that name and the `url(#lotus-…)`
 * references must change together.
 */
import { polar } from '@/lib/gestures/geometry';
import { Loop, Pulse, Ripple, Sparkle, VectorIcon } from './parts';

const BLUE = '#7cc4ff';
const CORE_SECONDS = 2.4;
/**
 * Each entry is drawn twice, with `cx` negated for the left side, so three entries give six
 * petals. `seconds` must differ between entries because the React key is `side * seconds`, for
 * example -3.4 and 3.4.
 */
const PETAL_PAIRS = [
  { cx: 30, cy: -42, rx: 18, ry: 33, seconds: 3 },
  { cx: 51, cy: 0, rx: 33, ry: 18, seconds: 3.4 },
  { cx: 30, cy: 42, rx: 18, ry: 33, seconds: 3.8 },
];
/**
 * The opacities run in opposite phase, so one petal of a pair is brightest while its mirror image
 * is dimmest.
 */
const SIDES = [
  { side: -1, opacities: '0.55;1;0.55' },
  { side: 1, opacities: '1;0.55;1' },
];

/**
 * Returns the `points` of a polygon. The half step puts the corners at 30, 90, 150, 210, 270 and
 * 330 degrees.
 */
const hexagon = (radius: number): string =>
  Array.from({ length: 6 }, (_, corner) => polar(((corner + 0.5) * Math.PI) / 3, radius))
    .map(({ x, y }) => `${x},${y}`)
    .join(' ');

export function LotusBloomIcon() {
  return (
    <VectorIcon name="lotus" haloColor={BLUE} blur={3}>
      <radialGradient id="lotus-petal">
        <stop stopColor="#b8e2ff" stopOpacity="0.7" />
        <stop offset="1" stopColor="#2f6fe8" stopOpacity="0.35" />
      </radialGradient>
      <Pulse fill="url(#lotus-halo)" radii="28;48;28" opacities="0.5;1;0.5" seconds={3} />
      {[0, 1.4].map((delay) => (
        <Ripple key={delay} color={BLUE} radii="22;56" opacity={0.7} seconds={2.8} delay={delay} />
      ))}
      {[-21, -7, 7, 21].map((x, index) => (
        <Sparkle key={x} x={x} y={0} rise={30} seconds={2.4 + (0.8 * index) / 3} delay={0.7 * index} />
      ))}
      <g transform="scale(0.7)" filter="url(#lotus-glow)" stroke={BLUE} strokeWidth="1.5">
        <Loop attribute="rotate" values="0;-6;0;6;0" seconds={8} />
        {PETAL_PAIRS.flatMap(({ cx, seconds, ...shape }) =>
          SIDES.map(({ side, opacities }) => (
            <ellipse key={side * seconds} cx={side * cx} {...shape} fill="url(#lotus-petal)">
              <Loop attribute="opacity" values={opacities} seconds={seconds} />
            </ellipse>
          )),
        )}
        {[42, 27].map((radius, index) => (
          <polygon key={radius} points={hexagon(radius)} fill="none" stroke="#d6efff">
            <Loop attribute="opacity" values="0.4;1;0.4" seconds={CORE_SECONDS} delay={0.3 * index} />
          </polygon>
        ))}
        <g stroke="#fff">
          <Pulse fill="#4a9bf5" radii="16;20;16" seconds={CORE_SECONDS} />
          <Pulse fill="#fff" radii="6;9;6" seconds={CORE_SECONDS} />
        </g>
      </g>
    </VectorIcon>
  );
}
