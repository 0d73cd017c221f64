/*
 * Throws sixteen labels out from the centre of an element and pulls them back, with animations on
 * a temporary layer in the body. Three timers started together set the phases: the recall at 2000
 * ms, `onReform` at 3200 ms and `onDone` at 4650 ms. The layer stays until the caller runs the
 * returned cleanup, which can also end the effect midway.
 */
import { createElement } from '@/lib/dom/createElement';
import { centerOf, distance, type Point } from '@/lib/gestures/geometry';
import { randomBetween, randomSign } from '@/lib/numbers';
import { shuffleWith } from '@/lib/shuffle';
import { scatterTargets } from './model/scatter';

/**
 * A code is picked by the index of its target, so this list has to be as long as the 4 by 4 grid
 * of targets has cells.
 */
const TYPE_CODES = 'INTJ INTP ENTJ ENTP INFJ INFP ENFJ ENFP ISTJ ISFJ ESTJ ESFJ ISTP ISFP ESTP ESFP'.split(
  ' ',
);
const MAX_THREAD_PX = 95;
// Since the release.
const RETURN_AT_MS = 2000;
/**
 * Leaves room for the slowest return: the last label starts 240 ms after the recall and takes up
 * to 740 ms, so it is home by 2980 ms.
 */
const REFORM_AT_MS = 3200;
const DONE_AT_MS = 4650;

/**
 * The second translate centres the label on the point whatever its size. Scale comes last so that
 * it does not multiply the offsets.
 */
const pose = ({ x, y }: Point, scale: number, opacity: number): Keyframe => ({
  transform: `translate(${x}px, ${y}px) translate(-50%, -50%) scale(${scale})`,
  opacity,
});

/** A point on the way, pushed to a random side by `bend` times the distance. */
function detour(from: Point, to: Point, along: number, bend: number): Point {
  // (-dy, dx) is the way turned by a right angle. From (0, 0) to (100, 0), with `along` 0.5 and
  // `bend` 0.1, the result is (50, 10) or (50, -10).
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const push = randomSign() * bend;
  return { x: from.x + dx * along - dy * push, y: from.y + dy * along + dx * push };
}

function shootThread(thread: HTMLElement, from: Point, to: Point, timing: KeyframeAnimationOptions): void {
  const lengthPx = Math.min(0.32 * distance(from, to), MAX_THREAD_PX);
  const angle = Math.atan2(to.y - from.y, to.x - from.x);
  thread.style.transform = `translate(${from.x}px, ${from.y}px) rotate(${angle}rad)`;
  thread.animate(
    [
      { width: 0, opacity: 0 },
      { width: `${0.45 * lengthPx}px`, opacity: 0.85, offset: 0.18 },
      { width: `${lengthPx}px`, opacity: 0.35, offset: 0.6 },
      { width: `${lengthPx}px`, opacity: 0 },
    ],
    { ...timing, easing: 'cubic-bezier(0.3, 0.6, 0.4, 1)' },
  );
}

function launchShard(layer: HTMLElement, index: number, from: Point, target: Point, strength: number) {
  const label = createElement('span', 'dv2-m2-shard', TYPE_CODES[index]);
  const thread = createElement('span', 'dv2-m2-thread');
  label.style.fontSize = `${randomBetween(14, 42)}px`;
  layer.append(thread, label);

  const duration = randomBetween(600, 760);
  const delay = 14 * index + randomBetween(0, 40);
  const midway = { ...pose(detour(from, target, 0.5, 0.08 + 0.1 * strength), 0.85, 0.7), offset: 0.55 };
  const flight = label.animate([pose(from, 0.35, 0), midway, pose(target, 1, 1)], {
    duration,
    delay,
    easing: 'cubic-bezier(0.2, 0.7, 0.25, 1)',
    fill: 'forwards',
  });
  flight.onfinish = () => label.classList.add('is-flickering');
  shootThread(thread, from, target, { duration: 0.78 * duration, delay });
  return { label, target };
}

/**
 * `from` has to be the point where the flight ended, because its forwards fill holds the label
 * there until the delay of this animation is over.
 */
function recallShard(label: HTMLElement, from: Point, home: Point, delay: number): void {
  label.classList.remove('is-flickering');
  label.animate([pose(from, 1, 1), pose(detour(from, home, 0.55, 0.1), 0.72, 0.4), pose(home, 0.28, 0)], {
    duration: randomBetween(620, 740),
    delay,
    easing: 'cubic-bezier(0.55, 0, 0.25, 1)',
    fill: 'forwards',
  });
}

interface ShatterOptions {
  strength: number;
  onReform(): void;
  onDone(): void;
}

/** Scatters the type codes from `home` over the screen and brings them back. Returns a cleanup function. */
export function shatter(home: Element, { strength, onReform, onDone }: ShatterOptions): () => void {
  const layer = document.body.appendChild(createElement('div', 'dv2-m2-shards'));
  layer.ariaHidden = 'true';
  const center = centerOf(home);
  const shards = scatterTargets(window.innerWidth, window.innerHeight).map((target, index) =>
    launchShard(layer, index, center, target, strength),
  );

  function recall(): void {
    // The page may have scrolled meanwhile.
    const currentCenter = centerOf(home);
    shuffleWith(shards, Math.random).forEach(({ label, target }, turn) => {
      recallShard(label, target, currentCenter, 16 * turn);
    });
  }

  const timers = [
    setTimeout(recall, RETURN_AT_MS),
    setTimeout(onReform, REFORM_AT_MS),
    setTimeout(onDone, DONE_AT_MS),
  ];
  // The timers go first, so that no recall or callback follows the removal of the layer.
  return () => {
    timers.forEach(clearTimeout);
    for (const animation of layer.getAnimations({ subtree: true })) animation.cancel();
    layer.remove();
  };
}
