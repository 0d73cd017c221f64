import type { RefObject } from 'react';

export interface ShowcaseProps {
  /** False while the card is far from the viewport or under the full-screen player. */
  active: boolean;
  /** The card's outer element. */
  moduleRef: RefObject<HTMLElement | null>;
  /** Opens the module, like a tap on the card's text. */
  onOpen: () => void;
}
