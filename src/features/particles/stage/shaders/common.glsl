// Unlike the built-in smoothstep, this is also defined when the edges are swapped.
float ramp(float from, float to, float value) {
  float s = clamp((value - from) / (to - from), 0.0, 1.0);
  return s * s * (3.0 - 2.0 * s);
}
