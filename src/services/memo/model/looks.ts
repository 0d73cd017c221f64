import { defaultParticleParams, type ParticleParams } from '@/features/particles/model/params';

export interface ParticleTemplate {
  name: string;
  params: Partial<ParticleParams>;
}

/** The look of a new canvas image, and the defaults for what a template leaves out. */
export const MEMO_BASE_PARTICLE_PARAMS: Readonly<ParticleParams> = { ...defaultParticleParams, waveFreq: 0 };

export const BUILTIN_TEMPLATE_NAME = 'VESARO-A1';

export const BUILTIN_PARTICLE_TEMPLATE: Readonly<Partial<ParticleParams>> = {
  pointSize: 0.65,
  exposure: 1.1,
  density: 400,
  contrast: 1,
  cameraDistance: 25,
  speed: 0.5,
  waveAmp: 0.6,
  waveDamp: 0.7,
  waveFreq: 0.15,
  dustScatter: 0.4,
  planarSpread: 0.35,
  flameExtend: 1,
  dispersion: 0,
  colorShift: 0,
  textureStyle: 0,
  textureAmount: 0,
};

/** For a server row that has no look. */
export const ZERO_PARTICLE_PARAMS: Readonly<Partial<ParticleParams>> = {
  pointSize: 0,
  exposure: 0,
  density: 0,
  dustScatter: 0,
  planarSpread: 0,
  flameExtend: 0,
  dispersion: 0,
  waveAmp: 0,
  waveFreq: 0,
  speed: 0,
  waveDamp: 0,
  textureStyle: 0,
  textureAmount: 0,
  contrast: 0,
  colorShift: 0,
  cameraDistance: 0,
  bloom: 0,
};
