import { type ComponentType, lazy } from 'react';
import type { ModuleKey } from '../modules/definitions';
import type { ShowcaseProps } from './showcaseProps';

/** Each showcase fills its card's `dv2-canvas-area`, and is fetched when the card first comes near. */
export const SHOWCASES: Record<ModuleKey, ComponentType<ShowcaseProps>> = {
  m1: lazy(async () => ({
    default: (await import('@/features/particles/MemoDiaryParticle')).MemoDiaryParticle,
  })),
  m2: lazy(() => import('./personality/PersonalityShowcase')),
  m3: lazy(() => import('./simulator/SimulatorShowcase')),
  m4: lazy(() => import('./bazi/BaziShowcase')),
  m5: lazy(() => import('./music/MusicShowcase')),
  m6: lazy(() => import('./beatCatcher/BeatCatcherShowcase')),
  m7: lazy(() => import('./develop/DevelopShowcase')),
  m8: lazy(() => import('./mvStoryboard/MvStoryboardShowcase')),
  m9: lazy(() => import('./desktopPet/DesktopPetShowcase')),
};
