/*
 * Defines the two scenes of the memo home as plain data. Both start from the diary's particle
 * parameters and override some of them.
 */
import type { ParticleSceneProps } from '@/features/particles/ParticleScene';
import {
  DIARY_SCENE_ASSETS,
  MEMO_DIARY_SCENE_PARAMS,
  TIME_TRAVEL_SCENE_ASSETS,
} from '@/features/particles/scenes';

export interface Scene {
  /**
   * Part of the translation keys and of the visible scene tag.
   */
  number: 1 | 2;
  /** Shown above the Chinese title. */
  subline: string;
  /**
   * Shown as written, in every language.
   */
  action: string;
  arrow: string;
  /** The side of the texts; the particles lean to the other. */
  side: 'left' | 'right';
  particles: Omit<ParticleSceneProps, 'failureWarning'>;
}

/**
 * The camera distance equals the scene's cameraZMax below: 25 here and 33 for time travel. Change
 * them together to keep that.
 */
const MEMO_HOME_DIARY_SCENE_PARAMS = { ...MEMO_DIARY_SCENE_PARAMS, cameraDistance: 25 };

const MEMO_HOME_TIME_TRAVEL_SCENE_PARAMS = {
  ...MEMO_DIARY_SCENE_PARAMS,
  pointSize: 0.57,
  exposure: 1.1,
  density: 540,
  dustScatter: 0.52,
  flameExtend: 1.86,
  cameraDistance: 33,
};

export const DIARY_SCENE: Scene = {
  number: 1,
  subline: 'DIARY · VOICE',
  action: 'START WRITING',
  arrow: '→',
  side: 'left',
  particles: {
    ...DIARY_SCENE_ASSETS,
    params: MEMO_HOME_DIARY_SCENE_PARAMS,
    densityFalloff: 20,
    cameraZMax: 25,
  },
};

export const TIME_TRAVEL_SCENE: Scene = {
  number: 2,
  subline: 'TIME TRAVEL',
  action: 'ENTER SPACE',
  arrow: '←',
  side: 'right',
  particles: {
    ...TIME_TRAVEL_SCENE_ASSETS,
    params: MEMO_HOME_TIME_TRAVEL_SCENE_PARAMS,
    densityFalloff: 23,
    cameraZMax: 33,
  },
};
