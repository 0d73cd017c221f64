/*
 * Draws two tilted elliptical orbits with particles running along them, around a pulsing core with
 * a brief flash. Orbits, ripples and flash share the lap time, so their relative timing repeats
 * with each lap. The stars and the core's pulse use periods of their own.
 */
import { Loop, Pulse, Ripple, VectorIcon } from './parts';

const CYAN = '#5fe3ff';
const PURPLE = '#b98cff';
const LAP_SECONDS = 3.2;
/**
 * Two half arcs are needed, because an SVG arc whose start and end coincide isn't drawn. The path
 * begins at the left end, (-68, 0).
 */
const ORBIT = 'M-68 0A68 22 0 1 1 68 0A68 22 0 1 1-68 0';
/**
 * The purple orbit is half a lap ahead, so its particles are at the opposite end of their ellipse
 * from the cyan ones. The ripple delay subtracts the same lead: 1.6 seconds for cyan and 0 for
 * purple. Each ripple thus starts as the large particle of its orbit reaches the right end of the
 * path.
 */
const ORBITS = [
  { color: CYAN, tilt: -45, aheadSeconds: 0 },
  { color: PURPLE, tilt: 45, aheadSeconds: LAP_SECONDS / 2 },
];
/**
 * A negative `begin` starts the motion partway through the lap. The purple particle of radius 3
 * begins at -1.6 - 0.06 = -1.66 seconds, slightly ahead of the large one. Each radius is also a
 * React key and must be unique.
 */
const PARTICLES = [
  { radius: 6.5, opacity: 1, aheadSeconds: 0 },
  { radius: 3, opacity: 0.6, aheadSeconds: 0.06 },
  { radius: 4.5, opacity: 0.3, aheadSeconds: 0.12 },
];
const STARS = [
  { cx: -62, cy: -14, seconds: 2.6 },
  { cx: 12, cy: -60, seconds: 3 },
  { cx: 64, cy: 16, seconds: 3.4 },
  { cx: -10, cy: 58, seconds: 3.8 },
];

export function QuantumBondIcon() {
  return (
    <VectorIcon name="quantum" haloColor={PURPLE} blur={2.4} blurLayers={2}>
      <linearGradient id="quantum-line">
        <stop stopColor={CYAN} />
        <stop offset="0.5" stopColor="#fff" />
        <stop offset="1" stopColor={PURPLE} />
      </linearGradient>
      <circle r="56" fill="url(#quantum-halo)" />
      {STARS.map(({ seconds, ...place }) => (
        <circle key={seconds} {...place} r="1.3" fill="#fff">
          <Loop attribute="opacity" values="0.1;0.7;0.1" seconds={seconds} />
        </circle>
      ))}
      {ORBITS.map(({ color, tilt, aheadSeconds }) => (
        <g key={color} transform={`rotate(${tilt})`}>
          <path d={ORBIT} fill="none" stroke={color} strokeWidth="1.6" opacity="0.7" />
          <Ripple
            color={color}
            radii="9;54"
            opacity={0.8}
            seconds={LAP_SECONDS}
            delay={LAP_SECONDS / 2 - aheadSeconds}
          />
          <g fill={color} filter="url(#quantum-glow)">
            {PARTICLES.map((particle) => (
              <circle key={particle.radius} r={particle.radius} opacity={particle.opacity}>
                <animateMotion
                  path={ORBIT}
                  dur={`${LAP_SECONDS}s`}
                  begin={`${-aheadSeconds - particle.aheadSeconds}s`}
                  repeatCount="indefinite"
                />
              </circle>
            ))}
          </g>
        </g>
      ))}
      <g filter="url(#quantum-glow)">
        <rect x="-54" y="-1" width="108" height="2" fill="url(#quantum-line)">
          <Loop attribute="opacity" values="0;0;1;0;0" keyTimes="0;0.04;0.08;0.14;1" seconds={LAP_SECONDS} />
        </rect>
        <Pulse fill="#9fb8ff" radii="7;13;7" opacities="0.85;1;0.85" seconds={2.4} />
        <circle r="3" fill="#fff" />
        <circle fill="#fff">
          <Loop attribute="r" values="0;6;0;0" keyTimes="0;0.05;0.15;1" seconds={LAP_SECONDS} />
        </circle>
      </g>
    </VectorIcon>
  );
}
