/*
 * Draws a shield of nested, slowly turning triangles with expanding pulses, orbiting particles and
 * loose sparks. The function made by createShield keeps the clock, the pulses and the dust in its
 * closure and moves them on by one step per call. It then bundles the frame's context, colours,
 * size and time into a scene for the drawing helpers, which expect the origin at the centre.
 * Motion is counted in frames, not in elapsed seconds, so its speed follows the frame rate. The
 * order of the calls sets what lies on top: core, pulses, layers, dust.
 */
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import { FULL_TURN, fillDisc, fillGlow, ORIGIN } from '@/lib/canvas/paint';
import { type Point, polar } from '@/lib/gestures/geometry';
import { randomBetween } from '@/lib/numbers';
import { currentShieldPalette, type ShieldPalette } from './shieldPalette';

/** From the inside out. Radii and distances are fractions of the canvas side. */
const LAYERS = [
  { radius: 0.075, turnRate: 0.012, lineWidth: 2.2, alpha: 0.6, particles: 12 },
  { radius: 0.13, turnRate: -0.009, lineWidth: 1.8, alpha: 0.45, particles: 19 },
  { radius: 0.19, turnRate: 0.006, lineWidth: 1.4, alpha: 0.32, particles: 26 },
  { radius: 0.255, turnRate: -0.004, lineWidth: 1, alpha: 0.22, particles: 33 },
  { radius: 0.32, turnRate: 0.003, lineWidth: 0.7, alpha: 0.13, particles: 40 },
  { radius: 0.39, turnRate: -0.002, lineWidth: 0.45, alpha: 0.07, particles: 47 },
];
const LAYERS_WITH_INNER_ECHO = 4;
const VERTICES = [0, 1, 2];
const SPARK_COUNT = 50;
const TIME_PER_FRAME = 0.016;
/**
 * In units of the shield's clock, not in frames. At 0.016 per frame a new pulse starts every 138
 * frames; as one lasts about 250, two can overlap.
 */
const PULSE_PERIOD = 2.2;
const PULSE_FRAMES = 250;
/**
 * Drives both growth and fading. It is tied to the lifetime: 250 × 0.0016 = 0.4, exactly the
 * starting alpha, so a pulse is dropped just as it would become invisible. A longer life would
 * make the alpha negative.
 */
const PULSE_CHANGE_PER_FRAME = 0.0016;

/** One frame, with the origin at the centre. */
interface Scene {
  context: CanvasRenderingContext2D;
  colors: ShieldPalette;
  side: number;
  time: number;
}

/**
 * Takes a colour of three numbers. The two background colours already have an alpha and must not
 * pass through here.
 */
const rgba = (color: string, alpha: number): string => `rgba(${color},${alpha.toFixed(3)})`;
/**
 * The quarter turn back puts vertex 0 at the top when the turn is 0; the other two follow at
 * thirds of a full turn.
 */
const vertexAt = (radius: number, turn: number, vertex: number) =>
  polar(turn - Math.PI / 2 + (vertex * FULL_TURN) / 3, radius);
/**
 * The radius swings by 0.008 of the side, and the index shifts the phase so that the layers don't
 * swell together. On a side of 400, the innermost layer moves between 26.8 and 33.2. Triangles,
 * connecting lines and particles all use this function, which keeps them aligned.
 */
const layerRadius = ({ side, time }: Scene, index: number): number =>
  side * (LAYERS[index]!.radius + 0.008 * Math.sin(1.2 * time + 1.5 * index));

/**
 * After beginPath the first lineTo only sets the starting point, so no moveTo is needed. Closing
 * the path completes a triangle; with two points it merely runs back along the same line.
 */
function strokeThrough({ context }: Scene, points: Point[], color: string, width: number): void {
  context.beginPath();
  for (const { x, y } of points) context.lineTo(x, y);
  context.closePath();
  context.strokeStyle = color;
  context.lineWidth = width;
  context.stroke();
}

function strokeTriangle(scene: Scene, radius: number, turn: number, color: string, width: number): void {
  strokeThrough(
    scene,
    VERTICES.map((vertex) => vertexAt(radius, turn, vertex)),
    color,
    width,
  );
}

function drawGlow({ context }: Scene, radius: number, inner: string, outer: string): void {
  fillGlow(context, ORIGIN, radius, [
    [0, inner],
    [0.4, outer],
    [1, 'transparent'],
  ]);
}

function drawCore(scene: Scene): void {
  const { context, colors, side, time } = scene;
  // Stays between 0.4 and 1, so the core dims but never goes out.
  const beat = 0.7 + 0.3 * Math.sin(1.5 * time);
  drawGlow(scene, 0.48 * side, `rgba(${colors.backgroundInner})`, `rgba(${colors.backgroundOuter})`);
  drawGlow(scene, 0.08 * side, rgba(colors.core, 0.45 * beat), rgba(colors.coreOuter, 0.15 * beat));
  // The disc radii here are plain canvas units and, unlike the glows, don't grow with the side.
  fillDisc(context, ORIGIN, 4 * beat, rgba(colors.centerDot, 0.9 * beat));
  fillDisc(context, ORIGIN, 12 * beat, rgba(colors.core, 0.06 * beat));
}

/**
 * At an age of 100 frames the change is 0.16: the triangle's radius is 0.19 of the side and its
 * alpha 0.24.
 */
function drawPulse(scene: Scene, ageFrames: number): void {
  const change = PULSE_CHANGE_PER_FRAME * ageFrames;
  strokeTriangle(
    scene,
    (0.03 + change) * scene.side,
    0.04 * scene.time,
    rgba(scene.colors.pulse, 0.4 - change),
    0.6,
  );
}

function drawLayer(scene: Scene, index: number): void {
  const { context, colors, side, time } = scene;
  const { turnRate, lineWidth, alpha: baseAlpha } = LAYERS[index]!;
  const next = LAYERS[index + 1];
  const radius = layerRadius(scene, index);
  const turn = turnRate * time;
  // The swing of 0.05 is smaller than the faintest layer's 0.07, so the alpha stays positive.
  const alpha = baseAlpha + 0.05 * Math.sin(1.8 * time + index);

  strokeTriangle(scene, radius, turn, rgba(colors.triangle, alpha), lineWidth);
  // The echoes take their alpha and line width from the main triangle, so they fade along with it.
  // The outer one runs slightly ahead in angle, the inner one slightly behind.
  strokeTriangle(
    scene,
    radius + 0.018 * side,
    turn + 0.06,
    rgba(colors.outerEcho, 0.18 * alpha),
    0.5 * lineWidth,
  );
  if (index < LAYERS_WITH_INNER_ECHO) {
    strokeTriangle(
      scene,
      radius - 0.012 * side,
      turn - 0.04,
      rgba(colors.pulse, 0.1 * alpha),
      0.3 * lineWidth,
    );
  }

  for (const vertex of VERTICES) {
    const point = vertexAt(radius, turn, vertex);
    const glow = 0.4 + 0.6 * Math.sin(3 * time + 2.1 * vertex + index);
    fillDisc(context, point, 2.2 * glow, rgba(colors.vertex, 0.75 * glow));
    fillDisc(context, point, 8 * glow, rgba(colors.vertexGlow, 0.05 * glow));
    // The outermost layer has nothing to connect to.
    if (!next) continue;
    // Works out the next layer's corner from that layer's own radius and turn. Neighbouring layers
    // turn in opposite directions, so the line has to be found anew in each frame to end on the
    // corner.
    const outer = vertexAt(layerRadius(scene, index + 1), next.turnRate * time, vertex);
    strokeThrough(scene, [point, outer], rgba(colors.triangle, 0.025 * glow), 0.4);
  }
}

/**
 * Here the turn rate is an angle per frame, while the triangles multiply it by the clock, which
 * gains 0.016 per frame. The particles therefore circle about 60 times faster than their triangle.
 * The random part is smaller than the slowest rate of 0.002, so no particle runs against its
 * layer.
 */
const createParticles = () =>
  LAYERS.flatMap(({ particles, turnRate }, layer) =>
    Array.from({ length: particles }, (_, index) => ({
      layer,
      angle: (FULL_TURN * index) / particles,
      step: turnRate + randomBetween(-0.001, 0.001),
      size: randomBetween(0.3, 1.5),
      alpha: randomBetween(0.15, 0.6),
      phase: randomBetween(0, FULL_TURN),
    })),
  );

/**
 * Sparks belong to no layer: each keeps a fixed distance from the centre, and all circle in the
 * same direction.
 */
const createSparks = () =>
  Array.from({ length: SPARK_COUNT }, () => ({
    angle: randomBetween(0, FULL_TURN),
    distance: randomBetween(0.06, 0.41),
    step: randomBetween(0.0006, 0.0026),
    size: randomBetween(0.2, 0.8),
    phase: randomBetween(0, FULL_TURN),
  }));

/** Returns the function that draws the shield's next frame. */
export function createShield(): (frame: CanvasFrame) => void {
  const particles = createParticles();
  const sparks = createSparks();
  let pulseAges: number[] = [];
  let lastPulseTime = 0;
  let time = 0;

  function advancePulses(): void {
    if (time - lastPulseTime > PULSE_PERIOD) {
      lastPulseTime = time;
      // The new pulse is aged in the same frame, so it is first drawn at age 1.
      pulseAges.push(0);
    }
    pulseAges = pulseAges.map((age) => age + 1).filter((age) => age < PULSE_FRAMES);
  }

  // Moves the dust as well as drawing it, so it must run once per frame; a second call would
  // double the speed.
  function drawDust(scene: Scene): void {
    const { context, colors, side } = scene;
    for (const particle of particles) {
      particle.angle += particle.step;
      // The absolute value keeps this between 0.35 and 1, so a particle never vanishes or gets a
      // negative radius.
      const twinkle = 0.35 + 0.65 * Math.abs(Math.sin(2.5 * time + particle.phase));
      const point = polar(particle.angle, layerRadius(scene, particle.layer));
      fillDisc(context, point, particle.size * twinkle, rgba(colors.particle, particle.alpha * twinkle));
    }
    for (const spark of sparks) {
      spark.angle += spark.step;
      const flicker = 0.25 + 0.75 * Math.abs(Math.sin(4 * time + spark.phase));
      const point = polar(spark.angle, spark.distance * side);
      fillDisc(context, point, spark.size * flicker, rgba(colors.spark, 0.2 * flicker));
    }
  }

  return ({ context, width: side }) => {
    time += TIME_PER_FRAME;
    advancePulses();
    // Read again for each frame, so a change of theme shows in the next one.
    const scene = { context, colors: currentShieldPalette(), side, time };
    // Clearing comes before the translation, while the origin is still the top left corner. The
    // height isn't consulted: the canvas is taken to be square.
    context.clearRect(0, 0, side, side);
    context.save();
    context.translate(side / 2, side / 2);
    drawCore(scene);
    for (const age of pulseAges) drawPulse(scene, age);
    for (const index of LAYERS.keys()) drawLayer(scene, index);
    drawDust(scene);
    // Undoes the translation, which would otherwise add up from frame to frame.
    context.restore();
  };
}
