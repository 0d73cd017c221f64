import type { Point } from '@/lib/gestures/geometry';

/** The full screen's controls fly in from the positions of their counterparts in the panel, and back. */

const BASE_DELAYS_MS = {
  dismiss: 0,
  'tab-list': 45,
  'tab-lyrics': 90,
  'tab-comments': 120,
  effect: 105,
  collect: 118,
  like: 128,
  mode: 135,
  prev: 180,
  play: 230,
  next: 280,
  morph: 330,
};
const DELAY_SCALE = 0.45;
const FLIGHT = { duration: 320, easing: 'cubic-bezier(.18,.78,.2,1)', fill: 'both' } as const;
/** A control without a counterpart leaves for this height above the screen's bottom. */
const EXIT_HEIGHT_PX = 90;

export type AssemblyKey = keyof typeof BASE_DELAYS_MS;
export type AssemblyRects = ReadonlyMap<AssemblyKey, DOMRect>;

const partsOf = (root: Element | null): HTMLElement[] => [
  ...(root?.querySelectorAll<HTMLElement>('[data-assembly]') ?? []),
];
const keyOf = (part: HTMLElement) => part.dataset.assembly as AssemblyKey;
const centreOf = ({ x, y, width, height }: DOMRect): Point => ({ x: x + width / 2, y: y + height / 2 });

export const captureAssemblyRects = (panel: Element | null): AssemblyRects =>
  new Map(partsOf(panel).map((part) => [keyOf(part), part.getBoundingClientRect()]));

/** From the part's layout position, without its current transform. */
function offsetTo(target: Point, part: HTMLElement): Point {
  const shown = centreOf(part.getBoundingClientRect());
  const pose = new DOMMatrix(getComputedStyle(part).transform);
  return { x: target.x - shown.x + pose.m41, y: target.y - shown.y + pose.m42 };
}

function setOffset({ style }: HTMLElement, { x, y }: Point): void {
  style.setProperty('--assembly-x', `${x}px`);
  style.setProperty('--assembly-y', `${y}px`);
}

const measureOrigins = (root: Element, panel: AssemblyRects) =>
  partsOf(root).flatMap((part) => {
    const source = panel.get(keyOf(part)) ?? panel.get('dismiss');
    return source ? { part, offset: offsetTo(centreOf(source), part) } : [];
  });

/** Moves each control to the position of its counterpart. */
export function prepareAssembly(root: Element, panel: AssemblyRects): void {
  for (const { part, offset } of measureOrigins(root, panel)) setOffset(part, offset);
}

export const startAssembly = (root: Element, panel: AssemblyRects): Animation[] =>
  measureOrigins(root, panel).map(({ part, offset }) =>
    part.animate(
      [
        { transform: `translate(${offset.x}px, ${offset.y}px) scale(0.72)`, opacity: 0.4 },
        { transform: 'translate(0, 0) scale(1.04)', opacity: 1, offset: 0.82 },
        { transform: 'translate(0, 0) scale(1)', opacity: 1 },
      ],
      { ...FLIGHT, delay: Math.round(BASE_DELAYS_MS[keyOf(part)] * DELAY_SCALE) },
    ),
  );

/**
 * Stops the animations where they are and sets each control's target in the panel; the style sheet
 * animates the rest.
 */
export function prepareDisassembly(root: Element, panel: AssemblyRects, flights: Animation[]): void {
  const fallback = { x: window.innerWidth / 2, y: window.innerHeight - EXIT_HEIGHT_PX };
  const parts = partsOf(root).map((part) => {
    const twin = panel.get(keyOf(part));
    const { transform, opacity } = getComputedStyle(part);
    return { part, pose: { transform, opacity }, offset: offsetTo(twin ? centreOf(twin) : fallback, part) };
  });
  for (const flight of flights) flight.cancel();
  for (const { part, pose, offset } of parts) {
    Object.assign(part.style, pose);
    setOffset(part, offset);
  }
  // Transitions start from the last computed style, so this forces the browser to compute the
  // stopped positions.
  root.getBoundingClientRect();
}
