/*
 * Draws a slowly turning crystal with three.js. The geometry is built once and shown in three
 * layers whose colours come from the theme. mountCrystal puts them into a scene, fits the canvas
 * to its stage and starts the loop. The cleanup function it returns must be called, as it frees
 * the GPU resources and the WebGL context.
 */
import {
  AdditiveBlending,
  BufferGeometry,
  DoubleSide,
  EdgesGeometry,
  Float32BufferAttribute,
  Group,
  LineBasicMaterial,
  LineSegments,
  Mesh,
  MeshBasicMaterial,
  PerspectiveCamera,
  Scene,
  SRGBColorSpace,
  WebGLRenderer,
} from 'three';
import { startCanvasLoop } from '@/lib/canvas/canvasLoop';
import { rendersInSoftware } from '@/lib/canvas/webgl';
import type { AppTheme } from '@/state/theme';

const CRYSTAL_THEME_PRESETS = {
  light: {
    ice: '#0D6DA0',
    opacity: 0.018,
    edge: '#0E5A8A',
    edgeOpacity: 0.82,
    glow: '#5BC8FA',
    edgeGlowOpacity: 0.32,
    scale: 0.84,
  },
  aurora: {
    ice: '#C7F8FF',
    opacity: 0.024,
    edge: '#E4FDFF',
    edgeOpacity: 0.68,
    glow: '#4BEFFF',
    edgeGlowOpacity: 0.34,
    scale: 0.84,
  },
  platinum: {
    ice: '#F8FBFF',
    opacity: 0.018,
    edge: '#FFFFFF',
    edgeOpacity: 0.62,
    glow: '#DDF8FF',
    edgeGlowOpacity: 0.24,
    scale: 0.84,
  },
};

/**
 * Used for a side of the stage that measures 0 at the time of mounting.
 */
const DEFAULT_SIZE_PX = 64;
const MAX_PIXEL_RATIO = 2;
const FIELD_OF_VIEW_DEG = 32;
const CAMERA_DISTANCE = 5.2;
/**
 * An edge is drawn only where two faces meet at more than this angle.
 */
const EDGE_THRESHOLD_DEG = 18;
const GLOW_SCALE = 1.012;
const TILT_RAD = -0.08;
const WOBBLE_RAD = 0.025;
/**
 * Added for each drawn frame, not by elapsed time: a full turn takes about 370 frames, so a lower
 * frame rate turns the crystal more slowly.
 */
const TURN_RAD_PER_FRAME = 0.017;
const CLOCK_PER_FRAME = 0.016;
const SOFTWARE_FPS = 20;

/** A hexagonal bipyramid: the top, the six points around the middle, the bottom. */
function buildCrystalGeometry(): BufferGeometry {
  // The points must follow one another around the middle, because each is joined to the next.
  const waist = [
    [-0.48, 0, 0.3],
    [0, 0, 0.56],
    [0.48, 0, 0.3],
    [0.48, 0, -0.3],
    [0, 0, -0.56],
    [-0.48, 0, -0.3],
  ];
  const points = [[0, 1.18, 0], ...waist, [0, -1.18, 0]];
  const [top, bottom] = [0, points.length - 1];
  // Pairs of indices into points, where the top is 0 and the bottom 7. The first pair is 1 and 2;
  // the last is 6 and 1, which closes the ring.
  const sides = waist.map((_, index) => [index + 1, ((index + 1) % waist.length) + 1] as const);
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(points.flat(), 3));
  // The lower triangles name their points in the opposite order, so that the faces of both halves
  // point outwards.
  geometry.setIndex([
    ...sides.flatMap(([from, to]) => [top, from, to]),
    ...sides.flatMap(([from, to]) => [bottom, to, from]),
  ]);
  geometry.computeVertexNormals();
  return geometry;
}

/** The body, the glow and the edges, in drawing order. */
function buildLayers(theme: AppTheme) {
  // There is no preset for dark, which uses platinum.
  const preset = CRYSTAL_THEME_PRESETS[theme === 'dark' ? 'platinum' : theme];
  const shape = buildCrystalGeometry();
  const outline = new EdgesGeometry(shape, EDGE_THRESHOLD_DEG);
  // The layers overlap and are all transparent. If they wrote depth, one could hide another that
  // is drawn after it.
  const clear = (color: string, opacity: number) => ({
    color,
    opacity,
    transparent: true,
    depthWrite: false,
  });
  const glowMaterial = new LineBasicMaterial({
    ...clear(preset.glow, preset.edgeGlowOpacity),
    blending: AdditiveBlending,
  });
  const glow = new LineSegments(outline, glowMaterial);
  const layers = [
    new Mesh(shape, new MeshBasicMaterial({ ...clear(preset.ice, preset.opacity), side: DoubleSide })),
    glow,
    new LineSegments(outline, new LineBasicMaterial(clear(preset.edge, preset.edgeOpacity))),
  ];
  // The glow is slightly larger, 0.84 * 1.012 or about 0.85, which sets its lines just outside the
  // edges.
  layers.forEach((layer, index) => {
    layer.renderOrder = index;
    layer.scale.setScalar(preset.scale * (layer === glow ? GLOW_SCALE : 1));
  });
  return layers;
}

/**
 * Shows the rotating crystal inside the stage; returns a cleanup function. Throws if WebGL isn't available.
 */
export function mountCrystal(stage: HTMLElement, theme: AppTheme): () => void {
  // Created first: if this throws, nothing has been added to the stage or observed yet.
  const renderer = new WebGLRenderer({ antialias: true, alpha: true, powerPreference: 'high-performance' });
  // Limits the number of pixels to draw. On a screen with a ratio of 3, a stage of 64 px gets a
  // canvas of 128 pixels a side, not 192.
  renderer.setPixelRatio(Math.min(window.devicePixelRatio, MAX_PIXEL_RATIO));
  renderer.outputColorSpace = SRGBColorSpace;
  const camera = new PerspectiveCamera(FIELD_OF_VIEW_DEG, 1, 0.1, 20);
  camera.position.z = CAMERA_DISTANCE;
  const layers = buildLayers(theme);
  const crystal = new Group().add(...layers);
  const scene = new Scene().add(crystal);

  function resize(width: number, height: number): void {
    // A hidden stage measures 0, which would give the camera a useless aspect. The last size is
    // kept instead.
    if (!width || !height) return;
    renderer.setSize(width, height);
    camera.aspect = width / height;
    // The camera takes on a new aspect only after this call.
    camera.updateProjectionMatrix();
  }
  resize(stage.clientWidth || DEFAULT_SIZE_PX, stage.clientHeight || DEFAULT_SIZE_PX);
  const sizes = new ResizeObserver(() => resize(stage.clientWidth, stage.clientHeight));
  sizes.observe(stage);
  stage.append(renderer.domElement);

  let clock = 0;
  // Software rendering uses the processor, so it is held to fewer frames; otherwise no limit is
  // given.
  const stopLoop = startCanvasLoop({
    maxFps: rendersInSoftware(renderer.getContext()) ? SOFTWARE_FPS : undefined,
    draw() {
      clock += CLOCK_PER_FRAME;
      crystal.rotation.y += TURN_RAD_PER_FRAME;
      // The tilt swings between -0.105 and -0.055 radians, so the crystal leans the same way
      // throughout.
      crystal.rotation.x = TILT_RAD + WOBBLE_RAD * Math.sin(1.2 * clock);
      renderer.render(scene, camera);
    },
  });

  // The loop and the observer stop first, so that neither uses a disposed renderer.
  return () => {
    stopLoop();
    sizes.disconnect();
    // The glow and the edges share one outline, which is therefore disposed of twice; the second
    // call finds nothing left to free.
    for (const { geometry, material } of layers) {
      geometry.dispose();
      material.dispose();
    }
    renderer.dispose();
    // Gives the context back at once. Browsers allow only a limited number of them, and each mount
    // creates one.
    renderer.forceContextLoss();
    renderer.domElement.remove();
  };
}
