import { Group, MathUtils, PerspectiveCamera } from 'three';
import { clampDistance, FIELD_OF_VIEW_DEG, liftAbovePanel } from '../model/camera';
import type { StageOptions } from './options';

const NEAR_PLANE = 0.1;
const FAR_PLANE = 100;
/** The share of the remaining distance that each step covers. */
const DRAG_EASING_PER_FRAME = 0.18;
const REST_EASING_PER_FRAME = 0.08;
const EASING_PER_SECOND = 5;
const AT_REST_RAD = 0.01;

function panelTopPx({ isSettingsOpen }: StageOptions): number | undefined {
  const panel = document.querySelector(isSettingsOpen ? '#controlPanel' : '#voiceSheet.show');
  return panel?.getBoundingClientRect().top;
}

/** The camera only moves along its axis. Rotation and vertical shifts apply to the group in front of it. */
export class StageView {
  readonly camera = new PerspectiveCamera(FIELD_OF_VIEW_DEG, 1, NEAR_PLANE, FAR_PLANE);
  readonly group = new Group();
  /** The pitch and yaw that the view moves towards. */
  target = { rx: 0, ry: 0 };
  isDragging = false;
  /** Set by a pinch or a pose. Overrides the current image's camera distance. */
  private pinnedDistance: number | null = null;
  private lift: number | null = null;

  get distance(): number {
    return this.camera.position.z;
  }

  get isTurning(): boolean {
    const { x, y } = this.group.rotation;
    return Math.hypot(x - this.target.rx, y - this.target.ry) > AT_REST_RAD;
  }

  pinDistance(distance: number): void {
    this.pinnedDistance = clampDistance(distance);
    this.camera.position.z = this.pinnedDistance;
  }

  /** Moves to a newly built image without easing. */
  frame(distance: number, { isSettingsOpen, isVoiceOpen }: StageOptions): void {
    if (this.pinnedDistance === null) this.camera.position.z = distance;
    if (!isSettingsOpen && !isVoiceOpen) this.lift = 0;
  }

  easeBack(): void {
    this.target = { rx: 0, ry: 0 };
    this.pinnedDistance = null;
  }

  reset(): void {
    this.easeBack();
    this.group.rotation.set(0, 0, 0);
  }

  advance(seconds: number, options: StageOptions, restDistance: number, distanceScale: number): void {
    const { cameraPose: pose, isSettingsOpen, isVoiceOpen } = options;
    if (pose) {
      this.target = { rx: pose.rx, ry: pose.ry };
      this.isDragging = false;
      this.pinDistance(pose.distance * distanceScale);
    }

    const { rotation, position } = this.group;
    const turnEasing = this.isDragging ? DRAG_EASING_PER_FRAME : REST_EASING_PER_FRAME;
    rotation.x = MathUtils.lerp(rotation.x, this.target.rx, turnEasing);
    rotation.y = MathUtils.lerp(rotation.y, this.target.ry, turnEasing);

    const easing = seconds * EASING_PER_SECOND;
    this.camera.position.z =
      this.pinnedDistance ?? clampDistance(MathUtils.lerp(this.distance, restDistance, easing));

    const screen = { width: window.innerWidth, height: window.innerHeight };
    const lift =
      isSettingsOpen || isVoiceOpen ? liftAbovePanel(screen, panelTopPx(options), this.distance) : 0;
    this.lift = MathUtils.lerp(this.lift ?? lift, lift, easing);
    position.set(pose?.x ?? 0, this.lift + (pose?.y ?? 0), 0);
  }
}
