// Each effect is a displacement of the rest position `o`; `edge` is 1 on the shape's outline, 0 deepest inside.

attribute vec3 aColor;
attribute vec2 aData;

uniform float uTime;
uniform float uWaveAmp;
uniform float uWaveFreq;
uniform float uWaveDamp;
uniform float uDispersion;
uniform float uDustScatter;
uniform float uPlanarSpread;
uniform float uInwardSpread;
uniform float uFlameExtend;
uniform int uTextureStyle;
uniform float uTextureAmount;
uniform float uPointSize;
uniform float uPixelRatio;
uniform float uViewportScale;
uniform float uColorShift;
uniform float uDanceStrength;
uniform float uAudioLevel;
uniform int uPixelStyle;

varying vec3 vColor;
varying float vBrightness;
varying float vEdge;
varying float vDepth;

// Effects below this amount are skipped, so that a plain look evaluates no noise.
const float OFF = 0.001;

const int FABRIC = 1;
const int SAND = 2;
const int RELIEF = 3;
const int WATER = 4;

vec2 rotate(vec2 v, float angle) {
  return vec2(v.x * cos(angle) - v.y * sin(angle), v.x * sin(angle) + v.y * cos(angle));
}

vec2 outward(vec2 o) {
  return normalize(o + 0.0001);
}

// The point's direction from the centre; noise sampled on this circle forms tongues.
vec2 bearing(vec2 o) {
  return o == vec2(0.0) ? vec2(1.0, 0.0) : normalize(o);
}

float flameGain(vec2 o, float strength, float radius, float seed) {
  if (uFlameExtend <= OFF) return 1.0;
  return 1.0 + strength * uFlameExtend * max(0.0, snoise(radius * bearing(o), seed));
}

// Outward, each point by a reach of its own, slowly swaying and breathing.
vec2 drift(vec2 o, float personaSeed, float swaySeed) {
  float persona = snoise(11.0 * o + personaSeed, 0.0);
  float reach = pow(max(0.5 * persona + 0.5, 0.0), 0.55);
  float breath = 1.0 + 0.12 * sin(0.4 * uTime + 6.28 * persona);
  float sway = 0.7 * snoise(2.6 * o, 0.1 * uTime + swaySeed);
  return rotate(outward(o), sway) * (0.2 + 2.6 * reach) * breath;
}

vec3 wave(vec2 o, float edge) {
  float height = snoise(uWaveFreq * o, 0.35 * uTime)
    + 0.45 * snoise(2.1 * uWaveFreq * o, 0.55 * uTime + 100.0)
    + 0.3 * sin(1.8 * length(o) - 1.2 * uTime);
  vec2 sway = vec2(snoise(0.7 * o.yx, 0.22 * uTime), snoise(0.7 * o, 0.22 * uTime + 50.0));
  return uWaveAmp * mix(1.0, min(edge, 1.0), uWaveDamp) * vec3(0.18 * sway, height);
}

vec2 planarSpread(vec2 o, float edge) {
  float ragged = 0.75 * snoise(1.2 * bearing(o), 23.0)
    + 0.55 * snoise(3.7 * bearing(o) + vec2(2.1, -4.3), 41.0)
    + 0.45 * snoise(0.95 * o + vec2(8.0, -3.0), 61.0);
  ragged = clamp(ragged, -1.0, 1.0);
  float threshold = 1.0 - 0.55 * uPlanarSpread + ragged * (0.14 + 0.035 * min(uPlanarSpread, 3.0));
  float activation = ramp(threshold - 0.06, threshold + 0.24, edge);
  float gain = (0.75 + 0.65 * ramp(-0.45, 0.85, ragged)) * flameGain(o, 3.0, 2.5, 0.0);
  return drift(o, 17.0, 50.0) * uPlanarSpread * activation * gain;
}

vec2 inwardErosion(vec2 o, float edge) {
  float threshold = 1.0 - 0.55 * uInwardSpread;
  float activation = ramp(threshold - 0.05, threshold + 0.35, edge);
  float bite = 0.2 + 0.8 * snoise(2.0 * bearing(o), 7.0);
  return -drift(o, 31.0, 70.0) * uInwardSpread * activation * bite;
}

vec3 dispersion(vec2 o, float edge) {
  float strength = 4.0 * pow(uDispersion / 4.0, 2.2);
  float inner = 1.0 - 0.75 * strength;
  float time = 0.4 * uTime;
  vec3 noise = vec3(snoise(3.5 * o, time + 10.0), snoise(3.5 * o.yx, time + 20.0), snoise(3.5 * o, time + 30.0));
  return noise * 0.6 * strength * ramp(inner - 0.03, inner + 0.12, edge);
}

vec2 dustScatter(vec2 o, float edge) {
  float strength = 4.0 * pow(uDustScatter / 4.0, 1.8);
  float inner = max(0.05, 0.85 - 0.25 * strength) + 0.07 * snoise(3.3 * o, 0.0);
  float force = strength * ramp(inner - 0.08, inner + 0.4, edge);
  float wind = 3.14 * snoise(2.0 * o, 0.05 * uTime);
  vec2 direction = normalize(0.6 * outward(o) + 0.4 * vec2(cos(wind), sin(wind)));
  return direction * force * 2.5 * whiteNoise(o) * flameGain(o, 3.5, 2.0, 3.0);
}

// For an amount of 1.
vec3 surfaceTexture(vec2 o) {
  if (uTextureStyle == FABRIC) {
    vec2 thread = sin(28.0 * o);
    return vec3(0.006 * thread.yx, 0.025 * thread.x * thread.y);
  }
  if (uTextureStyle == SAND) {
    return 0.018 * vec3(snoise(38.0 * o, 0.0), snoise(38.0 * o + 5.0, 3.0), snoise(38.0 * o + 9.0, 7.0));
  }
  if (uTextureStyle == RELIEF) {
    float tiles = 4.0 + 6.0 * uTextureAmount;
    float height = snoise(floor(tiles * o), 0.0);
    float right = snoise(floor(tiles * (o + vec2(0.01, 0.0))), 0.0);
    float above = snoise(floor(tiles * (o + vec2(0.0, 0.01))), 0.0);
    return vec3(0.15 * (vec2(right, above) - height), 0.5 * ramp(0.0, 0.4, height));
  }
  if (uTextureStyle == WATER) {
    return sin(18.0 * length(o) - 2.5 * uTime) * vec3(0.03 * normalize(o + 0.001), 0.15);
  }
  return vec3(0.0);
}

// Rodrigues' rotation about the grey axis.
vec3 shiftHue(vec3 color, float angle) {
  const vec3 GREY = vec3(0.57735);
  return color * cos(angle) + cross(GREY, color) * sin(angle) + GREY * dot(GREY, color) * (1.0 - cos(angle));
}

void main() {
  vec2 o = position.xy;
  float brightness = aData.x;
  float edge = aData.y;

  vec3 p = position;
  if (uWaveAmp > OFF) p += wave(o, edge);
  if (uAudioLevel > OFF && uDanceStrength > OFF) p.z += 0.8 * uAudioLevel * uDanceStrength * edge;
  if (uPlanarSpread > OFF) p.xy += planarSpread(o, edge);
  if (uInwardSpread > OFF) p.xy += inwardErosion(o, edge);
  if (uDispersion > OFF) p += dispersion(o, edge);
  if (uDustScatter > OFF) p.xy += dustScatter(o, edge);
  if (uTextureAmount > OFF) p += uTextureAmount * surfaceTexture(o);

  vec4 inView = modelViewMatrix * vec4(p, 1.0);
  float swell = uPixelStyle == 0 ? 1.0 + 0.3 * brightness : 1.0;
  gl_PointSize = uPointSize * uPixelRatio * uViewportScale * swell * 35.0 / -inView.z;
  gl_Position = projectionMatrix * inView;

  vColor = shiftHue(aColor, uColorShift);
  vBrightness = brightness;
  vEdge = 0.3 * ramp(0.7, 1.0, edge);
  vDepth = p.z;
}
