import {
  LinearFilter,
  Mesh,
  OrthographicCamera,
  PlaneGeometry,
  Scene,
  ShaderMaterial,
  SRGBColorSpace,
  Vector2,
  VideoTexture,
  WebGLRenderer,
} from 'three';
import type { MvTransitionType } from '@/services/mv/model/timeline/transitions';
import { containScale } from '../model/preview';
import { fragmentShader, PREVIEW_BACKGROUND, transitionShaderCode, vertexShader } from './shaders';

const MAX_PIXEL_RATIO = { touch: 1, mouse: 1.5 };

export interface Layer {
  video: HTMLVideoElement;
  hasFrame: boolean;
}

export interface Composition {
  outgoing: Layer;
  incoming: Layer;
  type: MvTransitionType;
  /** From 0, which shows only the outgoing layer, to 1. */
  progress: number;
}

function videoTexture(video: HTMLVideoElement, signal: AbortSignal): VideoTexture {
  const texture = new VideoTexture(video);
  texture.colorSpace = SRGBColorSpace;
  texture.minFilter = texture.magFilter = LinearFilter;
  // The library uploads the frames that the browser presents. After seeking in a paused, hidden video, there
  // may be none.
  const upload = () => {
    if (video.readyState >= video.HAVE_CURRENT_DATA) texture.needsUpdate = true;
  };
  video.addEventListener('loadeddata', upload, { signal });
  video.addEventListener('seeked', upload, { signal });
  upload();
  return texture;
}

/** Blends two videos on a canvas. Throws if WebGL isn't available. */
export function createCompositor(
  canvas: HTMLCanvasElement,
  videos: readonly HTMLVideoElement[],
  fallbackRatio: number,
) {
  const renderer = new WebGLRenderer({
    canvas,
    antialias: false,
    alpha: false,
    powerPreference: 'high-performance',
  });
  const pointer = matchMedia('(pointer: coarse)').matches ? 'touch' : 'mouse';
  renderer.setPixelRatio(Math.min(devicePixelRatio, MAX_PIXEL_RATIO[pointer]));
  renderer.setClearColor(PREVIEW_BACKGROUND, 1);

  const lifetime = new AbortController();
  const textures = new Map(videos.map((video) => [video, videoTexture(video, lifetime.signal)]));
  const layerUniforms = () => ({
    map: { value: null as VideoTexture | null },
    scale: { value: new Vector2(1, 1) },
    has: { value: 0 },
  });
  const [a, b] = [layerUniforms(), layerUniforms()];
  const uniforms = {
    mapA: a.map,
    mapB: b.map,
    scaleA: a.scale,
    scaleB: b.scale,
    hasA: a.has,
    hasB: b.has,
    progress: { value: 0 },
    transitionType: { value: 0 },
  };
  const plane = new Mesh(
    new PlaneGeometry(2, 2),
    new ShaderMaterial({ uniforms, vertexShader, fragmentShader }),
  );
  const scene = new Scene().add(plane);
  const camera = new OrthographicCamera(-1, 1, 1, -1, 0, 1);

  let canvasRatio = fallbackRatio;
  let isResized = true;
  let drawnVersion = 0;
  const textureVersion = () => [...textures.values()].reduce((sum, { version }) => sum + version, 0);
  const observer = new ResizeObserver(() => {
    isResized = true;
  });
  observer.observe(canvas);

  /** Called only before drawing, because resizing clears the canvas. */
  function resize(): void {
    const { clientWidth: width, clientHeight: height } = canvas;
    renderer.setSize(Math.max(1, width), Math.max(1, height), false);
    canvasRatio = width && height ? width / height : fallbackRatio;
    isResized = false;
  }

  function bind(side: typeof a, { video, hasFrame }: Layer): void {
    side.map.value = hasFrame ? textures.get(video)! : null;
    side.scale.value.fromArray(containScale(video, canvasRatio));
    side.has.value = Number(hasFrame);
  }

  return {
    /** Whether the canvas was resized, or a video has a frame that isn't drawn yet. */
    isDirty: (): boolean => isResized || drawnVersion !== textureVersion(),

    draw({ outgoing, incoming, type, progress }: Composition): void {
      if (isResized) resize();
      bind(a, outgoing);
      bind(b, incoming);
      uniforms.progress.value = progress;
      uniforms.transitionType.value = transitionShaderCode(type);
      renderer.render(scene, camera);
      drawnVersion = textureVersion();
    },

    dispose(): void {
      lifetime.abort();
      observer.disconnect();
      for (const resource of [...textures.values(), plane.geometry, plane.material, renderer])
        resource.dispose();
      // Browsers allow only a few contexts, and free an unused one only when its canvas is garbage-collected.
      if (!canvas.isConnected && !renderer.getContext().isContextLost()) renderer.forceContextLoss();
    },
  };
}

export type Compositor = ReturnType<typeof createCompositor>;
