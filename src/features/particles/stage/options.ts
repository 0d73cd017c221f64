import type { CameraPose } from '../model/camera';
import type { SwipeDirection } from '../model/gestureRules';
import type { ParticleImage } from '../model/particleImage';

export interface StageOptions {
  /** Other images, crops, `density` or `pixelAlign` rebuild the stage; the rest of a look just shows on the next frame. */
  images: readonly ParticleImage[];
  currentIndex: number;
  /** How fast the other images thin out with their distance. */
  densityFalloff?: number;
  danceStrength?: number;
  /** Lets the clouds dance to a synthetic level. */
  isAudioActive?: boolean;
  /** Lifts the view above the element "controlPanel". */
  isSettingsOpen?: boolean;
  /** Lifts the view above the element "voiceSheet". */
  isVoiceOpen?: boolean;
  /** No gestures, unless `enableObserveGestures` allows turning and pinching. */
  readOnly?: boolean;
  enableObserveGestures?: boolean;
  /** Scales sprites and camera distance with the container. */
  autoViewportCompensation?: boolean;
  /** Scales only the sprites: at their full size they overlap on a small stage, and glow burns out to white. */
  scaleSprites?: boolean;
  /** Each change to a value other than 0 resets the view. */
  resetViewTrigger?: number;
  /** Stops the animation; the last frame stays. */
  paused?: boolean;
  /** For decoration: without a GPU each frame stalls the page, so the stage then draws only while it is turned. */
  stillWithoutGpu?: boolean;
  cameraPose?: CameraPose | null;
  onParticleCountChange?(count: number): void;
  onViewRotationChange?(rx: number, ry: number): void;
  /** Swipes are detected only when this is given. */
  onSwipe?(direction: SwipeDirection): void;
  /** When given, a pinch reports its camera distance here instead of applying it. */
  onPinchZoom?(distance: number): void;
}
