/*
 * Decides which texts and controls a floating player hides for good, rather than only at the
 * current scroll position. `coveredByPlayer` is serialized into the page, so its constants and
 * helpers have to live inside it. A first pass gathers suspects at the current position and at the
 * bottom of the scrollers; a second pass scrolls each suspect into view in three ways and keeps
 * those that never come free.
 */
import type { Frame } from 'playwright-core';

/** Runs in the page. */
function coveredByPlayer(): string[] {
  const SMALL_PLAYER = '.gmp-bar, .gmp-dot-hit';
  const PLAYER = `${SMALL_PLAYER}, .gmp-panel`;
  /** A sphere of questions, which the user can turn. */
  const TURNABLE = '.question-sphere';
  const CONTROLS = 'a, button, input, select, textarea, [role="button"], [role="slider"]';

  /** The dot covers only a part of a wide button. */
  const CORNERS = [
    [0.1, 0.2],
    [0.9, 0.2],
    [0.1, 0.8],
    [0.9, 0.8],
  ] as const;

  // A control counts with its whole box, but a text only with its contents, so padding or the
  // empty rest of a line doesn't count as covered.
  function boxOf(element: Element): DOMRect {
    if (element.matches(CONTROLS)) return element.getBoundingClientRect();
    const text = document.createRange();
    text.selectNodeContents(element);
    return text.getBoundingClientRect();
  }
  function isCovered(element: Element): boolean {
    const { left, top, width, height } = boxOf(element);
    // Outside the window `elementFromPoint` gives null, so an off-screen point counts as
    // uncovered.
    const isUnder = (player: string, x: number, y: number) =>
      Boolean(document.elementFromPoint(left + width * x, top + height * y)?.closest(player));
    return isUnder(PLAYER, 0.5, 0.5) || CORNERS.some(([x, y]) => isUnder(SMALL_PLAYER, x, y));
  }
  const hasText = ({ childNodes }: Element) =>
    [...childNodes].some((node) => node instanceof Text && node.data.trim() !== '');
  const findCovered = () =>
    [...document.body.querySelectorAll('*')].filter(
      (element) =>
        (element.matches(CONTROLS) || hasText(element)) &&
        !element.closest(`[inert], [aria-hidden="true"], ${TURNABLE}, ${PLAYER}`) &&
        element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
        isCovered(element),
    );

  const scrollers = [...document.querySelectorAll('*')].filter(
    (element) => element.scrollHeight > element.clientHeight && element.clientHeight > 0,
  );
  const before = scrollers.map(({ scrollTop }) => scrollTop);
  const restore = () => {
    for (const [index, scroller] of scrollers.entries())
      scroller.scrollTo({ top: before[index], behavior: 'instant' });
  };

  const atFirst = findCovered();
  for (const scroller of scrollers) scroller.scrollTo({ top: scroller.scrollHeight, behavior: 'instant' });
  const suspects = new Set([...atFirst, ...findCovered()]);
  // One free position out of three clears a suspect. A last row without room below it can't scroll
  // any higher, so it stays covered in all three.
  const stuck = [...suspects].filter((element) =>
    (['start', 'center', 'end'] as const).every((block) => {
      element.scrollIntoView({ block, behavior: 'instant' });
      return isCovered(element);
    }),
  );
  restore();
  return stuck.map((element) => {
    const text = element.getAttribute('aria-label') ?? element.textContent?.trim() ?? '';
    return `${[element.localName, ...element.classList].join('.')} "${text.slice(0, 30)}"`;
  });
}

/** Texts and controls that the floating player covers, wherever the page is scrolled. */
export const findCoveredByPlayer = async (frame: Frame): Promise<string[]> =>
  (await frame.evaluate(coveredByPlayer)).map((element) => `under the player: ${element}`);
