import type { MvTransitionType } from '@/services/mv/model/timeline/transitions';

export const PREVIEW_BACKGROUND = '#0F1011';

const SHADER_CODES: Record<MvTransitionType, number> = { fade: 0, 'wipe-left': 1, dissolve: 2, zoom: 3 };

export const transitionShaderCode = (type: MvTransitionType): number => SHADER_CODES[type];

export const vertexShader = /* glsl */ `
varying vec2 vUv;

void main() {
  vUv = uv;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}`;

/**
 * Video textures aren't decoded to linear colours and the output isn't encoded, so all colours here are sRGB.
 */
export const fragmentShader = /* glsl */ `
uniform sampler2D mapA;
uniform sampler2D mapB;
uniform vec2 scaleA;
uniform vec2 scaleB;
uniform float hasA;
uniform float hasB;
uniform float progress;
uniform int transitionType;
varying vec2 vUv;

const vec3 BACKGROUND = vec3(0.0588, 0.0627, 0.0667);
const float WIPE_HALF_EDGE = 0.025;
const float DISSOLVE_CELLS = 180.0;

vec3 frameColor(sampler2D map, vec2 scale, float hasFrame) {
  vec2 point = (vUv - 0.5) / scale + 0.5;
  bool isOutside = any(lessThan(point, vec2(0.0))) || any(greaterThan(point, vec2(1.0)));
  return hasFrame < 0.5 || isOutside ? BACKGROUND : texture2D(map, point).rgb;
}

float hash(vec2 cell) {
  return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453);
}

void main() {
  float amount = clamp(progress, 0.0, 1.0);
  float weight = amount;
  float zoomA = 1.0;
  float zoomB = 1.0;

  if (transitionType == ${SHADER_CODES['wipe-left']}) {
    weight = smoothstep(vUv.x - WIPE_HALF_EDGE, vUv.x + WIPE_HALF_EDGE, amount);
  } else if (transitionType == ${SHADER_CODES.dissolve}) {
    weight = step(hash(floor(vUv * DISSOLVE_CELLS)), amount);
  } else if (transitionType == ${SHADER_CODES.zoom}) {
    zoomA = mix(1.0, 1.08, amount);
    zoomB = mix(0.88, 1.0, amount);
  }

  vec3 colorA = frameColor(mapA, scaleA * zoomA, hasA);
  vec3 colorB = frameColor(mapB, scaleB * zoomB, hasB);
  gl_FragColor = vec4(mix(colorA, colorB, weight), 1.0);
}`;
