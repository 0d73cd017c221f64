/** A scroll position that is tied to a card, so that it survives changes of the cards above. */
export interface ScrollSnapshot {
  scrollTop: number;
  anchorId: string | null;
  /** From the top of the list's visible area to the top of the anchor card, in px. */
  anchorOffset: number;
}

/** The anchor may be the topmost card, and both columns have to fill the screen below it. */
const CARDS_BESIDE_ANCHOR = 6;

const cardsOf = (list: HTMLElement) => [...list.querySelectorAll<HTMLElement>('[data-card-id]')];

const cardOf = (cards: HTMLElement[], id?: string | null) => cards.find((card) => card.dataset.cardId === id);

const offsetIn = (list: HTMLElement, card: HTMLElement): number =>
  card.getBoundingClientRect().top - list.getBoundingClientRect().top;

export function captureScrollSnapshot(list: HTMLElement, anchorId?: string): ScrollSnapshot {
  const cards = cardsOf(list);
  const view = list.getBoundingClientRect();
  const isVisible = (card: HTMLElement) => {
    const { top, bottom } = card.getBoundingClientRect();
    return bottom > view.top && top < view.bottom;
  };
  // A user who was at the top, and hasn't opened a work, should see the new works there.
  const visible = list.scrollTop > 0 ? (cards.find(isVisible) ?? cards[0]) : undefined;
  const anchor = cardOf(cards, anchorId) ?? visible;
  return {
    scrollTop: list.scrollTop,
    anchorId: anchor?.dataset.cardId ?? null,
    anchorOffset: anchor ? offsetIn(list, anchor) : 0,
  };
}

/**
 * How many works must be rendered to restore the snapshot. If its anchor isn't among them, all are needed.
 */
export function restoredIndex(works: readonly { id: string }[], snapshot?: ScrollSnapshot): number {
  if (!snapshot?.scrollTop && !snapshot?.anchorId) return 0;
  const index = works.findIndex(({ id }) => id === snapshot.anchorId);
  return index < 0 ? works.length : index + CARDS_BESIDE_ANCHOR;
}

/** The browser limits the position to the list's height. */
export function restoreScrollSnapshot(list: HTMLElement, snapshot: ScrollSnapshot): void {
  const anchor = cardOf(cardsOf(list), snapshot.anchorId);
  if (anchor) list.scrollTop += offsetIn(list, anchor) - snapshot.anchorOffset;
  else list.scrollTop = snapshot.scrollTop;
}
