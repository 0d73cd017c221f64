import type { ParticleSceneProps } from './ParticleScene';

/** Images that ship with the app, each with its lasso crop. */
export const DIARY_SCENE_ASSETS = {
  imgSrc: 'assets/memo-001-original.webp',
  cropUrl: 'assets/memo-001-crop.json',
};

export const TIME_TRAVEL_SCENE_ASSETS = {
  imgSrc: 'assets/memo-003-original.webp',
  cropUrl: 'assets/memo-003-crop.json',
};

/** Fine dust with a slow wave and a frayed edge. The other fields have the stage's defaults. */
export const MEMO_DIARY_SCENE_PARAMS: ParticleSceneProps['params'] = {
  pointSize: 0.5,
  exposure: 1.2,
  density: 520,
  dustScatter: 0.4,
  planarSpread: 0.35,
  flameExtend: 1,
  waveAmp: 0.6,
  waveFreq: 0.15,
  waveDamp: 0.7,
  cameraDistance: 23,
};
