/*
 * Draws two hearts that beat while they drift towards each other and back, joined by a flashing
 * line and a dot that runs between them. All timings derive from one beat, so the parts stay in
 * step. The second ripple and the second sparkle start one beat late, which is half their cycle,
 * so they alternate with the first.
 */
import { Loop, Pulse, Ripple, Sparkle, VectorIcon } from './parts';

/**
 * Drawn around the origin, so that scaling makes a heart swell in place. Its translation must come
 * before its scale, or the beat would also stretch the distance from the centre.
 */
const HEART = 'M0 19C-12 10-22 2-22-8c0-13 17-16 22-3C5-24 22-21 22-8 22 2 12 10 0 19Z';
const BEAT_SECONDS = 1.3;
/**
 * One drift spans exactly two beats: 2.6 seconds for a beat of 1.3.
 */
const DRIFT_SECONDS = 2 * BEAT_SECONDS;

export function LoveResonanceIcon() {
  return (
    <VectorIcon name="love" haloColor="#ff6fa8" blur={2.8}>
      <linearGradient id="love-heart" x2="0.4" y2="1">
        <stop stopColor="#ffd3e4" />
        <stop offset="1" stopColor="#ff4f93" />
      </linearGradient>
      <Pulse fill="url(#love-halo)" radii="60;92;60" opacities="0.6;1;0.6" seconds={DRIFT_SECONDS} />
      <Ripple color="#ff9cc4" radii="28;82" opacity={0.85} seconds={DRIFT_SECONDS} />
      <Ripple color="#ffd3e4" radii="28;82" opacity={0.7} seconds={DRIFT_SECONDS} delay={BEAT_SECONDS} />
      <g filter="url(#love-glow)">
        <path d="M-28 0H28" stroke="#ffd3e4" strokeWidth="2">
          <Loop
            attribute="opacity"
            values="0;1;0.5;0;0"
            keyTimes="0;0.15;0.35;0.6;1"
            seconds={BEAT_SECONDS}
          />
        </path>
        {['-32;-24;-32', '32;24;32'].map((drift) => (
          <path key={drift} d={HEART} fill="url(#love-heart)">
            <Loop attribute="translate" values={drift} seconds={DRIFT_SECONDS} />
            <Loop
              attribute="scale"
              values="1;1.28;1;1.16;1;1"
              keyTimes="0;0.08;0.16;0.24;0.32;1"
              seconds={BEAT_SECONDS}
            />
          </path>
        ))}
        <circle r="2.6" fill="#fff">
          <Loop attribute="cx" values="-22;22;-22" seconds={BEAT_SECONDS} />
        </circle>
      </g>
      <Sparkle x={-12} y={34} rise={24} seconds={DRIFT_SECONDS} />
      <Sparkle x={12} y={38} rise={24} seconds={DRIFT_SECONDS} delay={BEAT_SECONDS} />
    </VectorIcon>
  );
}
