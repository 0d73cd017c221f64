/*
 * Turns a list of images into point clouds on a carousel and renders them into a canvas inside the
 * container. Work begins when the size observer first reports a non-zero size: that builds the
 * clouds, draws once and starts the loop unless the stage is paused. Later updates compare the new
 * options with the previous ones and either rebuild the clouds or just hand them new looks, which
 * the next draw turns into uniforms. Each draw moves the view first, then advances the clouds,
 * then renders. The owner must dispose of the stage to release its listeners and WebGL context.
 */
import { Group, Scene, WebGLRenderer } from 'three';
import { startCanvasLoop } from '@/lib/canvas/canvasLoop';
import { rendersInSoftware } from '@/lib/canvas/webgl';
import type { Size } from '@/lib/gestures/geometry';
import { syntheticAudioLevel } from '../model/audioLevel';
import { spriteScale, viewportScales } from '../model/camera';
import { CENTER, carouselSlot, thinnedDensity, wrappedOffset } from '../model/carousel';
import { defaultStageParams, withDefaultParams } from '../model/params';
import { haveSamePoints } from '../model/particleImage';
import { bindGestures } from './gestures';
import { ImageCloud } from './ImageCloud';
import type { StageOptions } from './options';
import { StageView } from './StageView';

const MAX_PIXEL_RATIO = 2;
/** Limits the time step, so that the effects don't jump after a slow frame. */
const MAX_STEP_S = 0.1;
const NARROW_BELOW_PX = 720;
/** Used for looks without a camera distance. */
const FALLBACK_DISTANCE = { narrow: 24, atBuild: 25, atRest: 23 };

/**
 * The callback is compared by identity, because a new one has to be told the count. Callers should
 * pass a stable function: a new one on each update would rebuild the clouds and restart their
 * effects.
 */
const REBUILD_ON = ['currentIndex', 'densityFalloff', 'onParticleCountChange'] as const;

/** Draws images as point clouds into its own canvas. The constructor throws if WebGL isn't available. */
export class Stage {
  private readonly renderer = new WebGLRenderer({
    antialias: true,
    alpha: true,
    // Covers and videos are read from the canvas between frames.
    preserveDrawingBuffer: true,
    powerPreference: 'high-performance',
  });
  private readonly lacksGpu = rendersInSoftware(this.renderer.getContext());
  private readonly scene = new Scene();
  private readonly view = new StageView();
  private readonly carousel = new Group();
  private readonly clouds: ImageCloud[] = [];
  private readonly nextAudioLevel = syntheticAudioLevel();
  private readonly sizeObserver = new ResizeObserver(() => this.resize());
  private readonly unbindGestures: () => void;
  private stopLoop: (() => void) | null = null;
  /** Null until the container has a size. Nothing is built or drawn before. */
  private size: Size | null = null;

  constructor(
    private readonly container: HTMLElement,
    private options: StageOptions,
  ) {
    // Sprites can't be smaller than a pixel. With a low pixel ratio, scaled-down ones would still be too
    // large and burn out to white.
    const pixelRatio = options.scaleSprites ? MAX_PIXEL_RATIO : window.devicePixelRatio;
    this.renderer.setPixelRatio(Math.min(pixelRatio, MAX_PIXEL_RATIO));
    // Puts the depth of CENTER at the origin of the view's group, which is the point that the
    // group rotates about.
    this.carousel.position.z = -CENTER.z;
    this.scene.add(this.view.group.add(this.carousel));
    container.append(this.renderer.domElement);
    // The options and the scale are passed as functions, so the gestures see later updates without
    // being bound again.
    this.unbindGestures = bindGestures(
      container,
      this.view,
      () => this.options,
      () => (this.size ? this.scales(this.size).viewportDistanceScale : 1),
    );
    this.sizeObserver.observe(container);
  }

  update(options: StageOptions): void {
    const previous = this.options;
    this.options = options;
    const changed = (key: keyof StageOptions) => options[key] !== previous[key];
    // This has to precede the build: while a distance is pinned, framing the new image leaves the
    // camera where it is.
    if (changed('currentIndex')) this.view.easeBack();
    if (changed('resetViewTrigger') && options.resetViewTrigger) this.view.reset();
    if (!this.size) return;
    const needsBuild = REBUILD_ON.some(changed) || !haveSamePoints(previous.images, options.images);
    if (needsBuild) this.build(this.size);
    else if (changed('images')) this.restyle(this.size);
    // In these cases the loop is stopped or skips its frames, so the change would otherwise stay
    // invisible.
    if ((needsBuild || changed('images')) && (options.paused || this.isStill)) this.draw(0);
    this.runUnlessPaused();
  }

  dispose(): void {
    this.stopLoop?.();
    this.sizeObserver.disconnect();
    this.unbindGestures();
    for (const cloud of this.clouds) cloud.dispose();
    this.renderer.dispose();
    // Browsers allow only a few contexts, and would keep this one until it is garbage-collected.
    this.renderer.forceContextLoss();
    this.renderer.domElement.remove();
    this.options.onParticleCountChange?.(0);
  }

  private get isStill(): boolean {
    return this.lacksGpu && this.options.stillWithoutGpu === true;
  }

  private resize(): void {
    const { clientWidth: width, clientHeight: height } = this.container;
    // A hidden container reports 0. The last size is kept, which also avoids an aspect ratio of 0
    // / 0.
    if (!width || !height) return;
    const isFirstSize = !this.size;
    this.size = { width, height };
    // The last argument leaves the canvas's CSS size alone, so only the drawing buffer changes.
    this.renderer.setSize(width, height, false);
    this.view.camera.aspect = width / height;
    this.view.camera.updateProjectionMatrix();
    if (isFirstSize) this.build(this.size);
    // Resizing has cleared the canvas, and a paused stage draws no further frame by itself.
    this.draw(0);
    this.runUnlessPaused();
  }

  private runUnlessPaused(): void {
    if (this.options.paused) {
      this.stopLoop?.();
      this.stopLoop = null;
    } else {
      // An existing loop is kept, so calling this after each update doesn't start a second one.
      this.stopLoop ??= startCanvasLoop({
        draw: (_, sinceLastMs) => {
          if (!this.isStill || this.view.isTurning) this.draw(Math.min(sinceLastMs / 1000, MAX_STEP_S));
        },
      });
    }
  }

  private scales(size: Size) {
    const { autoViewportCompensation = false, scaleSprites = false } = this.options;
    const scales = viewportScales(size, autoViewportCompensation);
    return scaleSprites ? { ...scales, viewportPointScale: spriteScale(size) } : scales;
  }

  private currentImageDistance(size: Size, wideFallback: number): number {
    const { images, currentIndex } = this.options;
    const fallback = size.width < NARROW_BELOW_PX ? FALLBACK_DISTANCE.narrow : wideFallback;
    // A distance of 0 counts as missing too. Without one, a container 1280 px wide is framed at 25
    // and then eases to 23, while one 600 px wide uses 24 for both; all are multiplied by the
    // viewport scale.
    return (
      (images[currentIndex]?.params.cameraDistance || fallback) * this.scales(size).viewportDistanceScale
    );
  }

  private build(size: Size): void {
    const { images, currentIndex, densityFalloff = defaultStageParams.densityFalloff } = this.options;
    // Framing comes first because the density of the clouds below may depend on the view's
    // distance.
    this.view.frame(this.currentImageDistance(size, FALLBACK_DISTANCE.atBuild), this.options);
    // Splicing removes the clouds beyond the new image count and returns them for disposal. The
    // others are reused by index.
    for (const surplus of this.clouds.splice(images.length)) surplus.dispose();

    let pointCount = 0;
    images.forEach((image, index) => {
      const offset = wrappedOffset(index, currentIndex, images.length);
      const { density, cameraDistance } = withDefaultParams(image.params);
      // The defaults already fill in a missing distance, so the view's distance applies to an
      // explicit 0 or undefined.
      const viewedFrom = cameraDistance || this.view.distance;
      const shownDensity =
        offset === 0 ? density : thinnedDensity(density, carouselSlot(offset), viewedFrom, densityFalloff);

      const cloud = this.clouds[index] ?? new ImageCloud();
      cloud.show(image, shownDensity, offset);
      this.clouds[index] = cloud;
      this.carousel.add(cloud.points);
      pointCount += cloud.pointCount;
    });
    this.options.onParticleCountChange?.(pointCount);
  }

  /** Dragging a slider or pinching changes the look on every frame, and must not restart the effects. */
  private restyle(size: Size): void {
    this.view.frame(this.currentImageDistance(size, FALLBACK_DISTANCE.atBuild), this.options);
    this.options.images.forEach((image, index) => {
      // Each image has a cloud here, because this path requires the same number of images as in
      // the previous build.
      this.clouds[index]!.params = image.params;
    });
  }

  /**
   * A step of 0 stops the clocks and the easing of camera distance and lift, but rotation and
   * cloud scale still advance by one frame's share.
   */
  private draw(seconds: number): void {
    const { size, options } = this;
    if (!size) return;
    const { viewportPointScale, viewportDistanceScale } = this.scales(size);
    const restDistance = this.currentImageDistance(size, FALLBACK_DISTANCE.atRest);
    this.view.advance(seconds, options, restDistance, viewportDistanceScale);

    const frame = {
      uPixelRatio: this.renderer.getPixelRatio(),
      uViewportScale: viewportPointScale,
      uDanceStrength: options.danceStrength ?? defaultStageParams.danceStrength,
      uAudioLevel: options.isAudioActive ? this.nextAudioLevel() : 0,
    };
    for (const cloud of this.clouds) cloud.advance(seconds, frame);
    this.renderer.render(this.scene, this.view.camera);
  }
}
