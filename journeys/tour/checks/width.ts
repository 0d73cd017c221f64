import type { Frame } from 'playwright-core';

/** Runs in the page. */
function tooWide(): string[] {
  const TOLERANCE_PX = 1;
  const root = document.documentElement;
  const windowWidth = root.clientWidth;
  const label = (element: Element) => [element.localName, ...element.classList].join('.');
  const overflows = (element: Element) => element.scrollWidth > element.clientWidth + TOLERANCE_PX;
  const scrollsSideways = (element: Element) =>
    /auto|scroll/.test(getComputedStyle(element).overflowX) && overflows(element);
  const fillsWindow = (element: Element) => element.clientHeight > root.clientHeight / 2;

  /** Scrolling rows, carousels and ellipses hide part of their content on purpose. */
  function isClippedOnPurpose(element: Element | null): boolean {
    if (!element || element === document.body) return false;
    const clips = getComputedStyle(element).overflowX !== 'visible';
    return (clips && !fillsWindow(element)) || isClippedOnPurpose(element.parentElement);
  }

  const crossesEdge = ({ left, right }: DOMRect) =>
    [0, windowWidth].some((edge) => left < edge - TOLERANCE_PX && right > edge + TOLERANCE_PX);

  function textBox(text: Node): DOMRect {
    const range = document.createRange();
    range.selectNode(text);
    return range.getBoundingClientRect();
  }

  // Pages clip their backdrops and glows, so only texts and controls count as cut off.
  const isCutOff = (element: Element) =>
    (element.matches('a, button, input, select, textarea') &&
      crossesEdge(element.getBoundingClientRect()) &&
      !isClippedOnPurpose(element.parentElement)) ||
    [...element.childNodes].some(
      (node) => node instanceof Text && crossesEdge(textBox(node)) && !isClippedOnPurpose(element),
    );

  const shown = [...document.body.querySelectorAll('*')].filter((element) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true }),
  );
  return [
    ...(overflows(root) ? [root] : []),
    ...shown.filter((element) => fillsWindow(element) && scrollsSideways(element)),
    ...shown.filter((element) => isCutOff(element) && !element.closest('[aria-hidden="true"]')),
  ].map(label);
}

/** Sideways scrolling, and texts and controls that are cut off at the window's edge. */
export async function findTooWide(frame: Frame): Promise<string[]> {
  return (await frame.evaluate(tooWide)).map((element) => `wider than the window: ${element}`);
}
