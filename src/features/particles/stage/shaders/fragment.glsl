uniform float uExposure;
uniform float uContrast;
uniform float uBloom;
uniform int uPixelStyle;
uniform float uPixelGap;

varying vec3 vColor;
varying float vBrightness;
varying float vEdge;
varying float vDepth;

const int DOT = 0;
const int RELIEF = 2;
const int ROUNDED = 3;
const int DIAMOND = 4;
const int LED = 5;
const int OUTLINE = 6;
const int CROSS = 7;

// Bloom comes after the clamp, so that it can outshine white.
vec3 gradedColor() {
  vec3 color = clamp((vColor * uExposure - 0.5) * max(uContrast, 0.0) + 0.5, 0.0, 1.0);
  return color * (1.0 + 0.6 * uBloom * ramp(0.4, 1.0, vBrightness));
}

float roundedSquareDistance(vec2 corner, float halfSize, float maxRadius) {
  float radius = min(maxRadius, 0.6 * halfSize);
  return length(max(corner - (halfSize - radius), 0.0)) - radius;
}

bool isInShape(vec2 uv) {
  float halfSize = 0.5 - uPixelGap;
  vec2 corner = abs(uv);
  float extent = max(corner.x, corner.y);
  if (uPixelStyle == ROUNDED) return roundedSquareDistance(corner, halfSize, 0.14) <= 0.0;
  if (uPixelStyle == DIAMOND) return corner.x + corner.y <= halfSize;
  if (uPixelStyle == LED) return roundedSquareDistance(corner, halfSize, 0.16) <= 0.01;
  if (uPixelStyle == OUTLINE) return extent <= halfSize && extent >= halfSize - 0.12;
  if (uPixelStyle == CROSS) return extent < halfSize && min(corner.x, corner.y) < 0.4 * halfSize;
  return extent <= halfSize;
}

float lighting(vec2 uv) {
  if (uPixelStyle == LED) return 0.5 + 1.1 * ramp(0.55, 0.0, length(uv));
  float light = clamp(0.82 + 0.22 * vDepth, 0.5, 1.45);
  return uPixelStyle == RELIEF ? light * (1.0 + 0.45 * clamp(-uv.x - uv.y, -1.0, 1.0)) : light;
}

void main() {
  vec2 uv = gl_PointCoord - 0.5;
  if (uPixelStyle == DOT) {
    gl_FragColor = vec4(gradedColor(), exp(-6.5 * dot(uv, uv)) * 0.78 * (1.0 - 0.25 * vEdge));
    return;
  }
  if (!isInShape(uv)) discard;
  gl_FragColor = vec4(gradedColor() * lighting(uv), 1.0);
}
