import type { ComponentType } from 'react';
import { lazyComponent } from '@/lib/react/lazyComponent';
import type { ModuleKey } from '../modules/definitions';
import type { ShowcaseProps } from './showcaseProps';

/** Each showcase fills its card's `dv2-canvas-area`, and is fetched when the card first comes near. */
export const SHOWCASES: Record<ModuleKey, ComponentType<ShowcaseProps>> = {
  m1: lazyComponent(async () => ({
    default: (await import('@/features/particles/MemoDiaryParticle')).MemoDiaryParticle,
  })),
  m2: lazyComponent(() => import('./personality/PersonalityShowcase')),
  m3: lazyComponent(() => import('./simulator/SimulatorShowcase')),
  m4: lazyComponent(() => import('./bazi/BaziShowcase')),
  m5: lazyComponent(() => import('./music/MusicShowcase')),
  m6: lazyComponent(() => import('./beatCatcher/BeatCatcherShowcase')),
  m7: lazyComponent(() => import('./develop/DevelopShowcase')),
  m8: lazyComponent(() => import('./mvStoryboard/MvStoryboardShowcase')),
  m9: lazyComponent(() => import('./desktopPet/DesktopPetShowcase')),
};
