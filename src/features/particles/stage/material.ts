import { AdditiveBlending, NormalBlending, ShaderMaterial } from 'three';
import { isGlowBlend, type ParticleParams, resolvedPixelGap, resolvedPixelStyle } from '../model/params';
import common from './shaders/common.glsl?raw';
import fragment from './shaders/fragment.glsl?raw';
import noise from './shaders/noise.glsl?raw';
import vertex from './shaders/vertex.glsl?raw';

/** Uniforms that are the same for all clouds of a frame. */
export interface FrameUniforms {
  uPixelRatio: number;
  uViewportScale: number;
  uDanceStrength: number;
  uAudioLevel: number;
}

export const createParticleMaterial = (): ShaderMaterial =>
  new ShaderMaterial({
    vertexShader: common + noise + vertex,
    fragmentShader: common + fragment,
    transparent: true,
  });

const lookUniforms = (params: ParticleParams) => ({
  uWaveAmp: params.waveAmp,
  uWaveFreq: params.waveFreq,
  uWaveDamp: params.waveDamp,
  uDispersion: params.dispersion,
  uDustScatter: params.dustScatter,
  uPlanarSpread: params.planarSpread,
  uInwardSpread: params.inwardSpread,
  uFlameExtend: params.flameExtend,
  uTextureStyle: Math.round(params.textureStyle),
  uTextureAmount: params.textureAmount,
  uPointSize: params.pointSize,
  uColorShift: params.colorShift,
  uPixelStyle: resolvedPixelStyle(params),
  uPixelGap: resolvedPixelGap(params),
  uExposure: params.exposure,
  uContrast: params.contrast,
  uBloom: params.bloom,
});

/** Glowing points are added up in any order, but solid ones have to cover each other. */
function applyBlendMode(material: ShaderMaterial, isGlow: boolean): void {
  const blending = isGlow ? AdditiveBlending : NormalBlending;
  if (material.blending === blending) return;
  Object.assign(material, { blending, depthWrite: !isGlow, depthTest: !isGlow, needsUpdate: true });
}

/** Must run before the material is first drawn, because it also declares the uniforms. */
export function updateUniforms(
  material: ShaderMaterial,
  params: ParticleParams,
  uTime: number,
  frame: FrameUniforms,
) {
  for (const [name, value] of Object.entries({ ...lookUniforms(params), ...frame, uTime })) {
    material.uniforms[name] ??= { value };
    material.uniforms[name].value = value;
  }
  applyBlendMode(material, isGlowBlend(params));
}
