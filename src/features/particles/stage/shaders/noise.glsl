float permute(float x) {
  float scrambled = (34.0 * x + 1.0) * x;
  return scrambled - 289.0 * floor(scrambled / 289.0);
}

// One of 7 x 7 directions, folded from a square onto an octahedron.
vec3 latticeGradient(vec3 corner) {
  float index = permute(permute(permute(corner.z) + corner.y) + corner.x);
  // The half keeps whole quotients from rounding down.
  index -= 49.0 * floor((index + 0.5) / 49.0);
  float row = floor((index + 0.5) / 7.0);
  vec2 xy = (vec2(row, index - 7.0 * row) * 2.0 + 0.5) / 7.0 - 1.0;
  float z = 1.0 - abs(xy.x) - abs(xy.y);
  vec3 gradient = vec3(xy - sign(xy) * step(z, 0.0), z);
  return gradient * (1.79284291400159 - 0.85373472095314 * dot(gradient, gradient));
}

float cornerShare(vec3 corner, vec3 offset) {
  float kernel = max(0.6 - dot(offset, offset), 0.0);
  kernel *= kernel;
  return kernel * kernel * dot(latticeGradient(corner), offset);
}

// 3D simplex noise, from about -1 to 1.
float snoise(vec2 xy, float z) {
  const float SKEW = 1.0 / 3.0;
  const float UNSKEW = 1.0 / 6.0;
  vec3 point = vec3(xy, z);
  vec3 cell = floor(point + dot(point, vec3(SKEW)));
  vec3 offset = point - cell + dot(cell, vec3(UNSKEW));

  // The order of the offset's components picks one of the cell's six tetrahedra.
  vec3 leads = step(offset.yzx, offset);
  vec3 second = min(leads, 1.0 - leads.zxy);
  vec3 third = max(leads, 1.0 - leads.zxy);

  cell -= 289.0 * floor(cell / 289.0);
  return 42.0 * (
    cornerShare(cell, offset) +
    cornerShare(cell + second, offset - second + UNSKEW) +
    cornerShare(cell + third, offset - third + 2.0 * UNSKEW) +
    cornerShare(cell + 1.0, offset - 0.5)
  );
}

float whiteNoise(vec2 xy) {
  return fract(sin(dot(xy, vec2(12.9898, 78.233))) * 43758.5453);
}
