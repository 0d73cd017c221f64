/*
 * Keeps one image's sampled points as a three.js object and animates them through shader uniforms.
 * Showing an image samples it if needed, places it on the carousel and resets its clock and scale.
 * After that, each advance moves the clock and writes the current look into the material, so a
 * changed look needs no new sampling.
 */
import { BufferAttribute, BufferGeometry, MathUtils, Points } from 'three';
import { randomBetween } from '@/lib/numbers';
import { carouselSlot, facingCenter, slotScale } from '../model/carousel';
import { isGridAligned, type ParticleParams, withDefaultParams } from '../model/params';
import type { ParticleImage } from '../model/particleImage';
import { buildParticleCloud } from './buildParticleCloud';
import { createParticleMaterial, type FrameUniforms, updateUniforms } from './material';

const SCALE_EASING = 0.08;
const MAX_TILT_YAW_RAD = 0.5;
const MAX_TILT_PITCH_RAD = 0.25;

/** The points of one image, at its position on the carousel. */
export class ImageCloud {
  readonly points = new Points(new BufferGeometry(), createParticleMaterial());
  params: Partial<ParticleParams> = {};
  private sampledFrom: unknown[] = [];
  private time = 0;
  private targetScale = 1;

  constructor() {
    // The shaders move points far outside the bounding volume that culling would use.
    this.points.frustumCulled = false;
  }

  get pointCount(): number {
    return this.points.geometry.getAttribute('position').count;
  }

  /** Shows the image at the carousel position for `offset`, and restarts its effects. */
  show(image: ParticleImage, density: number, offset: number): void {
    // Sampling comes first because it may replace the geometry whose points are counted
    // afterwards.
    this.sample(image, density);
    this.params = image.params;
    this.time = 0;

    const slot = carouselSlot(offset);
    this.points.position.copy(slot);
    this.points.scale.setScalar(1);
    this.points.rotation.set(0, 0, 0);
    // The scale starts at 1 and eases to this target, while position and rotation apply at once.
    this.targetScale = offset === 0 ? 1 : slotScale(slot);
    if (offset === 0) return;
    const { yaw, pitch } = facingCenter(slot);
    this.points.rotation.y = yaw + randomBetween(-MAX_TILT_YAW_RAD, MAX_TILT_YAW_RAD);
    this.points.rotation.x = pitch + randomBetween(-MAX_TILT_PITCH_RAD, MAX_TILT_PITCH_RAD);
  }

  advance(seconds: number, frame: FrameUniforms): void {
    const params = withDefaultParams(this.params);
    // Adding up scaled steps keeps the wave continuous when the speed changes; multiplying the
    // total time by the speed would make it jump.
    this.time += seconds * params.speed;
    // The easing counts calls, not seconds: towards 0.5, the scale goes from 1 to 0.96 and then
    // 0.9232, even with a step of 0.
    this.points.scale.setScalar(MathUtils.lerp(this.points.scale.x, this.targetScale, SCALE_EASING));
    updateUniforms(this.points.material, params, this.time, frame);
  }

  dispose(): void {
    this.points.removeFromParent();
    this.points.geometry.dispose();
    this.points.material.dispose();
  }

  /** Sampling blocks the main thread, so the points are reused if nothing that affects them has changed. */
  private sample(image: ParticleImage, density: number): void {
    const source = [
      image.img,
      image.maskCanvas,
      image.bbox,
      density,
      isGridAligned(withDefaultParams(image.params)),
    ];
    // The list is empty at first, so the comparison of the image element fails and the first call
    // samples.
    if (source.every((part, index) => part === this.sampledFrom[index])) return;
    this.sampledFrom = source;

    // Three.js doesn't free the GPU buffers of a replaced geometry by itself.
    this.points.geometry.dispose();
    const { positions, colors, dataAttrs } = buildParticleCloud(image, density);
    this.points.geometry = new BufferGeometry()
      .setAttribute('position', new BufferAttribute(positions, 3))
      .setAttribute('aColor', new BufferAttribute(colors, 4, true))
      .setAttribute('aData', new BufferAttribute(dataAttrs, 2));
  }
}
