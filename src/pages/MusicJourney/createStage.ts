/*
 * Moves the rendered board on behalf of the journey: it plays the intro, draws a walked segment
 * frame by frame, scrolls to the node reached and limits scrolling at rest. Elements are looked up
 * once, when the stage is created, so the board must be rendered by then. The parts share
 * restingIndex: restAt sets it, a walk or a rewind clears it, and the scroll and resize handlers
 * read it.
 */
import type { JourneyStage } from './createJourney';
import { animateIntro, journeyWash } from './effects';
import { BOARD_WIDTH, CATEGORY_COLORS, journeyNodes, segmentPath } from './journeyNodes';

const SEGMENT_MS = 1800;
/** How far the board follows a node that isn't on its centre line. */
const PAN_FACTOR = 0.65;
/** The height at which the current node rests, as a fraction of the screen's. */
const FOCUS_LINE = 0.48;

/**
 * Starts and ends slowly: a quarter of the time covers about 0.15 of the way, half the time covers
 * half.
 */
const easeInOut = (progress: number): number => (1 - Math.cos(Math.PI * progress)) / 2;

/** Moves the rendered board. Each frame writes styles directly, so that a walk causes no React render. */
export function createStage(root: HTMLElement): JourneyStage & { dispose(): void } {
  const find = <Found extends Element = HTMLElement>(selector: string) =>
    root.querySelector<Found>(selector)!;
  const board = find('.mj-board');
  const header = find('.mj-header');
  const trail = find<SVGPathElement>('.mj-trail');
  const needle = find<SVGGElement>('.mj-needle');
  const nodes = root.querySelectorAll('.mj-node');
  const sideCards = root.querySelectorAll<HTMLElement>('.mj-card:not(.mj-card--below)');
  let restingIndex: number | null = null;

  // On a board 420 px wide, a node at x 310 gives (0.5 - 310 / 420) * 420 * 0.65 = -65 px, which
  // brings it closer to the centre. Nodes on the centre line give 0.
  const panOf = (index: number) =>
    (0.5 - journeyNodes[index]!.x / BOARD_WIDTH) * board.clientWidth * PAN_FACTOR;

  // The header lies inside the board, so the opposite shift makes it stand still. Side cards take
  // back half and follow half as far.
  function pan(shiftPx: number): void {
    board.style.translate = `${shiftPx}px`;
    header.style.translate = `${-shiftPx}px`;
    for (const card of sideCards) card.style.translate = `${-shiftPx / 2}px`;
  }

  /** The scroll position that puts a node's top edge (0) or centre (0.5) on the focus line. */
  function scrollTopOf(index: number, anchor: number): number {
    const { top, height } = nodes[index]!.getBoundingClientRect();
    // Both rectangles are relative to the viewport. Their difference plus scrollTop is the place
    // in the scrolled content, whatever the current scroll position.
    const offset = top + height * anchor - root.getBoundingClientRect().top;
    return Math.max(0, root.scrollTop + offset - root.clientHeight * FOCUS_LINE);
  }

  const scrollToNode = (index: number) => root.scrollTo({ top: scrollTopOf(index, 0), behavior: 'smooth' });

  function applyScrollLimit(): void {
    // Measured on each event, since a resize moves the nodes. Resting puts the node's top edge on
    // the focus line, and the user may scroll on until its centre is there.
    const limit = restingIndex === null ? Infinity : scrollTopOf(restingIndex, 0.5);
    if (root.scrollTop > limit + 1) root.scrollTop = limit;
  }

  function animateSegment(index: number, signal: AbortSignal): Promise<void> {
    // Lifts the limit, which would otherwise pull back the scroll to the next node.
    restingIndex = null;
    trail.setAttribute('d', segmentPath(index));
    const length = trail.getTotalLength();
    const [fromPan, toPan] = [panOf(index), panOf(index + 1)];
    const startedAt = performance.now();
    needle.style.opacity = '1';

    return new Promise((resolve) => {
      function drawFrame(): void {
        // Leaves the promise unsettled, so the walk that awaits it goes no further.
        if (signal.aborted) return;
        // Progress follows the clock, so slow frames make the needle jump rather than the walk
        // last longer.
        const progress = Math.min(1, (performance.now() - startedAt) / SEGMENT_MS);
        const eased = easeInOut(progress);
        const { x, y } = trail.getPointAtLength(length * eased);
        // One dash as long as the distance covered, then a gap of the full length, hides the rest
        // of the path.
        trail.style.strokeDasharray = `${length * eased} ${length}`;
        needle.setAttribute('transform', `translate(${x} ${y})`);
        pan(fromPan + (toPan - fromPan) * eased);
        if (progress < 1) return void requestAnimationFrame(drawFrame);
        needle.style.opacity = '0';
        resolve();
      }
      drawFrame();
    });
  }

  const listeners = new AbortController();
  root.addEventListener('scroll', applyScrollLimit, { passive: true, signal: listeners.signal });
  window.addEventListener('resize', applyScrollLimit, { signal: listeners.signal });

  return {
    animateSegment,
    playJourneyIntro() {
      root.scrollTop = 0;
      // Removes the trail of the last walk, which would otherwise show during a replay's intro.
      trail.removeAttribute('d');
      pan(0);
      const animations = animateIntro(root);
      // The intro holds its last pose, so cancelling is what returns the elements to their own
      // styles.
      return () => {
        for (const animation of animations) animation.cancel();
      };
    },
    celebrateArrival(index) {
      scrollToNode(index);
      journeyWash(root, CATEGORY_COLORS[journeyNodes[index]!.category]);
    },
    restAt(index) {
      restingIndex = index;
      scrollToNode(index);
    },
    rewind() {
      restingIndex = null;
      root.scrollTo({ top: 0, behavior: 'smooth' });
    },
    dispose: () => listeners.abort(),
  };
}
