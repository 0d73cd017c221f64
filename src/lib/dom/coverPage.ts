interface Cover {
  element: Element;
  /** Matches an element that stays usable beside the cover. */
  spares?: string;
}

const covers: Cover[] = [];
let inertParts: Element[] = [];
/** The player, toasts and sheets come and go while a dialog is open. */
let observer: MutationObserver | null = null;

const levelOf = (element: Element): number => Number(getComputedStyle(element).zIndex) || 0;

function isBelow(element: Element, cover: Element): boolean {
  const gap = levelOf(cover) - levelOf(element);
  const isEarlier = element.compareDocumentPosition(cover) & Node.DOCUMENT_POSITION_FOLLOWING;
  return gap > 0 || (gap === 0 && isEarlier > 0);
}

function partsBelow({ element: cover, spares }: Cover): Element[] {
  const below = [...(cover.parentElement?.children ?? [])].filter((element) => isBelow(element, cover));
  return below.flatMap((element) => {
    const spared = spares && element.querySelector(spares);
    return spared ? [...spared.parentElement!.children].filter((part) => part !== spared) : element;
  });
}

function update(): void {
  for (const part of inertParts) part.removeAttribute('inert');
  inertParts = covers.flatMap(partsBelow);
  for (const part of inertParts) part.setAttribute('inert', '');
}

/**
 * Makes all siblings inert that an element lies over, so that they can't be tapped, focused or read out; what has a
 * higher level stays usable. Returns a cleanup function.
 */
export function coverPage(element: Element, spares?: string): () => void {
  const cover = { element, spares };
  covers.push(cover);
  observer ??= new MutationObserver(update);
  observer.observe(document.body, { childList: true });
  update();
  return () => {
    covers.splice(covers.indexOf(cover), 1);
    if (covers.length === 0) observer?.disconnect();
    update();
  };
}
