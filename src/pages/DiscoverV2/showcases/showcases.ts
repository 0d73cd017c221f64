import { type ComponentType, lazy, type RefObject } from 'react';
import type { ModuleKey } from '../modules/definitions';

export interface ShowcaseProps {
  /** False while the card is far from the viewport or under the full-screen player. */
  active: boolean;
  /** The card's outer element. */
  moduleRef: RefObject<HTMLElement | null>;
  /** Opens the module, like a tap on the card's text. */
  onOpen: () => void;
}

/** Each showcase fills its card's `dv2-canvas-area`, and is fetched when the card first comes near. */
export const SHOWCASES: Partial<Record<ModuleKey, ComponentType<ShowcaseProps>>> = {
  m1: lazy(async () => ({
    default: (await import('@/features/particles/MemoDiaryParticle')).MemoDiaryParticle,
  })),
};
