import type { CameraPose } from '../model/camera';
import type { SwipeDirection } from '../model/gestureRules';
import type { ParticleImage } from '../model/particleImage';

export interface StageOptions {
  /**
   * A change of images, crops, `density` or `pixelAlign` rebuilds the stage. Other changes of a look show
   * on the next frame.
   */
  images: readonly ParticleImage[];
  currentIndex: number;
  /** How quickly the density of the other images decreases with their distance. */
  densityFalloff?: number;
  danceStrength?: number;
  /** Animates the clouds by a simulated audio level. */
  isAudioActive?: boolean;
  /** Moves the view up, above the element "controlPanel". */
  isSettingsOpen?: boolean;
  /** Moves the view up, above the element "voiceSheet". */
  isVoiceOpen?: boolean;
  /** Disables all gestures, except rotating and pinching if `enableObserveGestures` is set. */
  readOnly?: boolean;
  enableObserveGestures?: boolean;
  /** Scales sprites and camera distance with the container. */
  autoViewportCompensation?: boolean;
  /**
   * Scales only the sprites. In full size they would overlap on a small stage, and glowing ones would
   * burn out to white.
   */
  scaleSprites?: boolean;
  /** Each change to a value other than 0 resets the view. */
  resetViewTrigger?: number;
  /** Stops the animation and keeps the last frame. */
  paused?: boolean;
  /**
   * For decorative stages. Without a GPU, each frame blocks the page, so the stage is then drawn only while
   * the user rotates it.
   */
  stillWithoutGpu?: boolean;
  cameraPose?: CameraPose | null;
  onParticleCountChange?(count: number): void;
  onViewRotationChange?(rx: number, ry: number): void;
  /** Swipes are detected only when this is given. */
  onSwipe?(direction: SwipeDirection): void;
  /** When given, a pinch reports its camera distance here instead of applying it. */
  onPinchZoom?(distance: number): void;
}
