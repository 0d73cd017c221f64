/*
 * Models five shots that cycle through gap, birth, alive and decay, together with a clock, a press
 * boost and drifting sparks. `stepStoryboard` moves all of it forward in place, while the drawing
 * code reads the state through `revealOf`, `visibilityOf` and `waveformAt`. The boost eases
 * towards the press state, speeds up the shots and keeps sparks coming.
 */
import { smoothstep } from '@/lib/easing';
import { polar } from '@/lib/gestures/geometry';
import { randomAngle, randomBetween, sineHash } from '@/lib/numbers';
import { type AgingParticle, ageParticles, appendBounded, times } from '../../model/motion';

/** Each phase lasts for a random number of seconds in its range. */
const PHASES = {
  gap: { seconds: [0.5, 2.4], next: 'birth' },
  birth: { seconds: [0.1, 0.16], next: 'alive' },
  alive: { seconds: [2.6, 5], next: 'decay' },
  decay: { seconds: [0.45, 0.85], next: 'gap' },
} as const;

type Phase = keyof typeof PHASES;

/** `along` the waveform and `down` the layer are fractions; the tilt is in radians. */
const SHOTS = [
  { along: 0.1, down: 0.3, tilt: -0.04, phase: 'gap' },
  { along: 0.3, down: 0.72, tilt: 0.03, phase: 'birth' },
  { along: 0.5, down: 0.32, tilt: -0.022, phase: 'alive' },
  { along: 0.7, down: 0.7, tilt: 0.045, phase: 'gap' },
  { along: 0.9, down: 0.34, tilt: -0.03, phase: 'decay' },
] as const;

const SPARK_TONES = ['cyan', 'amber', 'magenta'] as const;
const MAX_SPARKS = 42;
/**
 * Sparks go on for about 0.2 s after a release from full boost, until it has eased below this
 * value.
 */
const SPARKING_BOOST = 0.28;
const STEADY_THROW = { count: 3, pauseSeconds: 0.34 };
const FORCED_THROW = { count: 5, pauseSeconds: 0.26 };

export type Tone = (typeof SPARK_TONES)[number];

/** Its position is measured from the showcase's centre. */
export interface DriftingSpark extends AgingParticle {
  phase: number;
  /**
   * How far the spark's wander angle turns per unit of life.
   */
  drift: number;
  size: number;
  tone: Tone;
}

/**
 * Returns just the fields that change with the phase, so they can be merged over a shot's place,
 * tilt and dust. The new seed gives each birth a different slice pattern.
 */
function beginPhase(phase: Phase) {
  const [least, most] = PHASES[phase].seconds;
  return { phase, elapsed: 0, duration: randomBetween(least, most), seed: randomBetween(0, 1000) };
}

const createDust = () => ({
  x: Math.random(),
  y: Math.random(),
  phase: randomAngle(),
  speed: randomBetween(0.8, 2.6),
  size: randomBetween(0.55, 1.9),
});

export const createStoryboard = () => ({
  clock: 0,
  boost: 0,
  nextThrowAt: 0,
  sparks: [] as DriftingSpark[],
  shots: SHOTS.map((shot) => {
    const life = beginPhase(shot.phase);
    // Overrides the 0 from `beginPhase`, so the shots start part way through their phases and out
    // of step with each other.
    return { ...shot, ...life, elapsed: Math.random() * life.duration, dust: times(54, createDust) };
  }),
});

export type Storyboard = ReturnType<typeof createStoryboard>;
export type Shot = Storyboard['shots'][number];

export const revealOf = ({ phase, elapsed, duration }: Shot): number =>
  phase === 'birth' ? smoothstep(elapsed / duration) : 1;

export const visibilityOf = ({ phase, elapsed, duration }: Shot): number =>
  phase === 'decay' ? 1 - smoothstep(elapsed / duration) : 1;

/**
 * Depends on its input alone, so a slice keeps its threshold from frame to frame without storing
 * it.
 */
export const hashNoise = (n: number): number => sineHash(127.1 * n + 311.7);

/** The waveform's distance from its baseline, in multiples of the amplitude. It swells under every birth. */
export function waveformAt({ clock, shots }: Storyboard, along: number): number {
  let swell = 0;
  // A bell around the newborn shot: 1 at its centre and 0.37 at a distance of 0.06. The next shot,
  // 0.2 away, feels next to nothing.
  for (const shot of shots)
    if (shot.phase === 'birth') swell += Math.exp(-(((along - shot.along) / 0.06) ** 2));
  swell = Math.min(1.4, swell);
  const angle = Math.PI * along;
  const body = (0.5 + 0.5 * Math.sin(9 * angle + 2 * clock)) * (0.42 + 0.5 * swell);
  // The fourth power narrows the waves into spikes: a half-height value of 0.5 drops to 0.06.
  const spikes = (0.5 + 0.5 * Math.sin(29 * angle + 3.2 * clock)) ** 4 * (0.34 + 0.7 * swell);
  return Math.sin(32 * angle + 2.45 * clock) * body + Math.sin(5 * angle) * spikes;
}

export function throwSparks(board: Storyboard, { count, pauseSeconds } = FORCED_THROW): void {
  const thrown = times<DriftingSpark>(count, (index) => {
    // Used for both the place and the velocity, so sparks fly outwards from the centre.
    const heading = randomAngle();
    return {
      ...polar(heading, randomBetween(0, 12)),
      velocity: polar(heading, randomBetween(1.45, 5.25)),
      phase: randomAngle(),
      drift: randomBetween(0.035, 0.08),
      life: 0,
      maxLife: randomBetween(76, 130),
      size: randomBetween(1.4, 4.2),
      tone: SPARK_TONES[index % SPARK_TONES.length]!,
    };
  });
  board.sparks = appendBounded(board.sparks, thrown, MAX_SPARKS);
  // A forced throw skips the wait itself, but still holds back the next steady one.
  board.nextThrowAt = board.clock + pauseSeconds;
}

export function stepStoryboard(board: Storyboard, seconds: number, isPressed: boolean): void {
  board.clock += seconds;
  // Closes a tenth of the gap in a step of 1/60 s. The limit of 1 stops a long step from
  // overshooting.
  board.boost += (Number(isPressed) - board.boost) * Math.min(1, 6 * seconds);
  const isSparking = isPressed || board.boost > SPARKING_BOOST;
  if (isSparking && board.clock >= board.nextThrowAt) throwSparks(board, STEADY_THROW);

  for (const shot of board.shots) {
    // At full boost a shot ages 2.6 times as fast, so an alive phase of 2.6 s passes in 1 s.
    shot.elapsed += seconds * (1 + 1.6 * board.boost);
    // A step changes the phase at most once and drops any excess time. Afterwards `elapsed` is
    // below `duration`, which keeps the fade fractions under 1.
    if (shot.elapsed >= shot.duration) Object.assign(shot, beginPhase(PHASES[shot.phase].next));
  }
  for (const { velocity, phase, life, drift } of board.sparks) {
    // The push turns with the spark's life, so its path curves instead of running straight.
    velocity.x += 0.014 * Math.cos(phase + life * drift);
    velocity.y += 0.012 * Math.sin(0.7 * phase + life * drift);
  }
  // No time is passed here, so the sparks age by one step per call.
  board.sparks = ageParticles(board.sparks, { friction: 0.992, gravity: 0.004 });
}
