/*
 * Plays the page's decorative motion through the Web Animations API: the intro, the wash and shake
 * on arrival, and the confetti. Elements are found by class under the element passed in. The
 * intro's animations hold their final pose and are returned for the caller to cancel; the others
 * run out by themselves.
 */
import { randomAngle, randomBetween } from '@/lib/numbers';

/**
 * The value above 1 makes a movement overshoot its end and settle back.
 */
const SPRING = 'cubic-bezier(.34,1.56,.64,1)';
const SPARK_COUNT = 54;
const SPARK_COLORS = ['#cf5a2b', '#e2a01c', '#1f7d70', '#7a5577', '#a8431d', '#fff8e8'];
const SPARK_FALL_PX = 180;
const VIBRATION_MS = 15;

/**
 * Every pose lists the same functions in the same order, so the browser blends each on its own and
 * a turn of -300 degrees is really spun.
 */
const pose = (x: number, y: number, degrees: number, scale: number) => ({
  transform: `translate(${x}px, ${y}px) rotate(${degrees}deg) scale(${scale})`,
});
const IN_PLACE = pose(0, 0, 0, 1);

/**
 * Offsets count from the end of the delay: 0.16 of 1500 ms is 240 ms, so with a delay of 250 the
 * disc is fully visible at 490 ms. The last pose names no opacity, which makes each element fade
 * to its own.
 */
const INTRO: readonly [selector: string, keyframes: Keyframe[], timing: KeyframeAnimationOptions][] = [
  ['.mj-header', [{ opacity: 0, ...pose(0, -16, 0, 1) }, IN_PLACE], { duration: 650, easing: 'ease-out' }],
  [
    '.mj-decor:nth-of-type(1)',
    [{ opacity: 0, ...pose(130, -90, -130, 0.55) }, IN_PLACE],
    { duration: 1100, delay: 150 },
  ],
  [
    '.mj-decor:nth-of-type(2)',
    [{ opacity: 0, ...pose(-130, 90, 130, 0.55) }, IN_PLACE],
    { duration: 1100, delay: 300 },
  ],
  [
    '.mj-start .mj-disc',
    [
      { opacity: 0, ...pose(150, -185, -300, 1.8) },
      { offset: 0.16, opacity: 1, ...pose(150, -185, -288, 1.8) },
      { offset: 0.32, ...pose(143, -190, -294, 1.8) },
      IN_PLACE,
    ],
    { duration: 1500, delay: 250 },
  ],
  [
    '.mj-start .mj-label',
    [
      { opacity: 0, ...pose(-155, 140, 360, 0) },
      { offset: 0.2, opacity: 1, ...pose(-155, 140, 338, 0.5) },
      { offset: 0.34, ...pose(-160, 146, 330, 0.5) },
      IN_PLACE,
    ],
    { duration: 1500, delay: 520 },
  ],
];

/**
 * A missing element adds nothing to the result. The fill shows the first pose during the delay, so
 * nothing flashes up in place beforehand. Timing is spread last, which lets the header's easing
 * replace the spring.
 */
export const animateIntro = (root: HTMLElement): Animation[] =>
  INTRO.flatMap(
    ([selector, keyframes, timing]) =>
      root.querySelector(selector)?.animate(keyframes, { easing: SPRING, fill: 'both', ...timing }) ?? [],
  );

export function journeyWash(root: HTMLElement, backgroundColor: string): void {
  const animate = (selector: string, keyframes: PropertyIndexedKeyframes, duration: number) => {
    for (const element of root.querySelectorAll(selector))
      element.animate(keyframes, { duration, easing: 'ease-out' });
  };
  root.querySelector<HTMLElement>('.mj-wash')!.style.backgroundColor = backgroundColor;
  animate('.mj-wash', { opacity: [0, 0.34, 0], translate: ['0 60%', '0 0', '0 -60%'] }, 950);
  // The separate scale and rotate properties add to an element's transform, where animating
  // transform would replace it.
  animate('.mj-decor', { scale: [1, 1.18, 1], rotate: ['0deg', '360deg'] }, 1000);
  animate('.mj-stage', { translate: ['0 0', '-4px 2px', '3px -2px', '-2px 1px', '0 0'] }, 500);
  // Browsers block vibration before the first tap, and log a warning.
  if (navigator.userActivation?.hasBeenActive !== false) navigator.vibrate?.(VIBRATION_MS);
}

/** The sparks are children of `layer`, and so are removed with the page. */
export function journeyConfetti(layer: HTMLElement, origin: Element): void {
  const { left, top, width, height } = origin.getBoundingClientRect();
  // 54 sparks over six colours give nine of each.
  for (let index = 0; index < SPARK_COUNT; index++) {
    const spark = layer.appendChild(document.createElement('i'));
    spark.className = 'mj-spark';
    Object.assign(spark.style, {
      left: `${left + width / 2}px`,
      top: `${top + height / 2}px`,
      width: `${randomBetween(6, 16)}px`,
      background: SPARK_COLORS[index % SPARK_COLORS.length],
    });
    const angle = randomAngle();
    const distance = randomBetween(110, 410);
    // The fall is added to the height: a spark thrown 200 px straight up ends 20 px above its
    // origin, and one thrown down ends 380 px below.
    const landing = pose(
      Math.cos(angle) * distance,
      Math.sin(angle) * distance + SPARK_FALL_PX,
      randomBetween(0, 640),
      1,
    );
    const flight = spark.animate([IN_PLACE, { ...landing, opacity: 0 }], {
      duration: randomBetween(1500, 2400),
      easing: 'cubic-bezier(.2,.6,.3,1)',
    });
    // Nothing holds the final pose, so without removal each spark would reappear at the origin and
    // stay.
    flight.onfinish = () => spark.remove();
  }
}
