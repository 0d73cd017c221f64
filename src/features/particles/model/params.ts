import { clamp } from '@/lib/numbers';

/** The look of one image on the particle stage. In stored copies, any field may be missing. */
export interface ParticleParams {
  pointSize: number;
  exposure: number;
  /** Grid samples along the long side of the image. */
  density: number;
  /** How far points at the edge are scattered outwards. */
  dustScatter: number;
  planarSpread: number;
  inwardSpread: number;
  /** Extends the planar spread and the dust scatter in some directions. */
  flameExtend: number;
  dispersion: number;
  waveAmp: number;
  waveFreq: number;
  /** By how much the shader's time advances per second. */
  speed: number;
  /** How much the wave weakens towards the centre, 0 to 1. */
  waveDamp: number;
  /** 0 none, 1 fabric, 2 sand, 3 relief, 4 water. */
  textureStyle: number;
  textureAmount: number;
  contrast: number;
  /** Hue rotation in radians. */
  colorShift: number;
  cameraDistance: number;
  bloom: number;
  /** 0 dot, 1 square, 2 relief, 3 rounded, 4 diamond, 5 LED, 6 outline, 7 cross. */
  pixelStyle: number;
  pixelGap: number;
  /** 0 or 1: whether additive blending is on. */
  pixelGlow: number;
  /** 0 or 1: whether the points are exactly on the grid. */
  pixelAlign: number;
}

/** Settings of the whole stage, stored along with the look of each image. */
export interface StageParams {
  densityFalloff: number;
  danceStrength: number;
}

export const defaultParticleParams: Readonly<ParticleParams> = {
  pointSize: 0.8,
  exposure: 1,
  density: 400,
  dustScatter: 0,
  planarSpread: 0,
  inwardSpread: 0,
  flameExtend: 0,
  dispersion: 0,
  waveAmp: 0,
  waveFreq: 1,
  speed: 0.5,
  waveDamp: 0,
  textureStyle: 0,
  textureAmount: 0,
  contrast: 1,
  colorShift: 0,
  cameraDistance: 25,
  bloom: 0,
  pixelStyle: 0,
  pixelGap: 0.12,
  pixelGlow: 1,
  pixelAlign: 0,
};

export const defaultStageParams: Readonly<StageParams> = { densityFalloff: 20, danceStrength: 0 };

const LAST_PIXEL_STYLE = 7;
const MAX_PIXEL_GAP = 0.45;
const SWITCH_THRESHOLD = 0.5;

export const withDefaultParams = (params: Partial<ParticleParams>): ParticleParams => ({
  ...defaultParticleParams,
  ...params,
});

export const resolvedPixelStyle = ({ pixelStyle }: ParticleParams): number =>
  clamp(Math.round(pixelStyle), 0, LAST_PIXEL_STYLE);

export const resolvedPixelGap = ({ pixelGap }: ParticleParams): number => clamp(pixelGap, 0, MAX_PIXEL_GAP);

export const isGlowBlend = ({ pixelGlow }: ParticleParams): boolean => pixelGlow >= SWITCH_THRESHOLD;

export const isGridAligned = ({ pixelAlign }: ParticleParams): boolean => pixelAlign >= SWITCH_THRESHOLD;
