import type { CameraPose } from '@/features/particles/model/camera';
import { smoothstep } from '@/lib/easing';
import { clamp } from '@/lib/numbers';

interface CameraKeyframe extends CameraPose {
  /** In seconds. */
  time: number;
}

/** Sorted by time. */
export type CameraPath = readonly CameraKeyframe[];

export const DURATION_S = { min: 3, max: 60, initial: 12 };

const REST_POSE: CameraPose = { x: 0, y: 0, rx: 0, ry: 0, distance: 25 };
const MIN_SPAN_S = 0.001;

export const DEFAULT_CAMERA_KEYFRAMES: CameraPath = [
  { time: 0, ...REST_POSE },
  { time: DURATION_S.initial, x: 1.5, y: 0.4, rx: 0.18, ry: 0.75 * Math.PI, distance: 18 },
];

export interface KeyframeField {
  name: keyof CameraKeyframe;
  label: string;
  min?: number;
  max?: number;
  step: number;
  /** The stored value is shown unrounded by default. */
  decimals?: number;
  /** For an empty or zero entry. */
  fallback?: number;
}

export const keyframeFields = (durationS: number): KeyframeField[] => [
  { name: 'time', label: '时间', min: 0, max: durationS, step: 0.1 },
  { name: 'x', label: '横移', min: -12, max: 12, step: 0.1, decimals: 1 },
  { name: 'y', label: '纵移', min: -12, max: 12, step: 0.1, decimals: 1 },
  { name: 'rx', label: '俯仰', min: -1, max: 1, step: 0.01, decimals: 2 },
  { name: 'ry', label: '旋转', step: 0.01, decimals: 2 },
  { name: 'distance', label: '距离', min: 5, max: 35, step: 0.1, decimals: 1, fallback: REST_POSE.distance },
];

const poseOf = ({ time: _, ...pose }: CameraKeyframe): CameraPose => pose;
const sortedByTime = (keyframes: CameraKeyframe[]): CameraPath => keyframes.sort((a, b) => a.time - b.time);

/** Eases from keyframe to keyframe. Angles are plain numbers, so a path can turn more than once. */
export function interpolateCameraPose(path: CameraPath, time: number): CameraPose {
  const [first, last] = [path[0], path.at(-1)];
  if (!first || !last) return REST_POSE;
  if (time <= first.time) return poseOf(first);
  if (time >= last.time) return poseOf(last);

  const next = path.findIndex((keyframe) => keyframe.time >= time);
  const [from, to] = [path[next - 1]!, path[next]!];
  const share = smoothstep((time - from.time) / Math.max(MIN_SPAN_S, to.time - from.time));
  const blend = (name: keyof CameraPose) => from[name] + (to[name] - from[name]) * share;
  return { x: blend('x'), y: blend('y'), rx: blend('rx'), ry: blend('ry'), distance: blend('distance') };
}

export function withFieldValue(
  path: CameraPath,
  index: number,
  field: KeyframeField,
  entered: number,
): CameraPath {
  const { name, min = -Infinity, max = Infinity, fallback = 0 } = field;
  const value = clamp(entered || fallback, min, max);
  return sortedByTime(path.map((keyframe, at) => (at === index ? { ...keyframe, [name]: value } : keyframe)));
}

export const withKeyframeAt = (path: CameraPath, time: number): CameraPath =>
  sortedByTime([...path, { time, ...interpolateCameraPose(path, time) }]);

export const endingBy = (path: CameraPath, durationS: number): CameraPath =>
  path.map((keyframe) => ({ ...keyframe, time: Math.min(keyframe.time, durationS) }));

export const clampDuration = (seconds: number): number =>
  clamp(seconds || DURATION_S.initial, DURATION_S.min, DURATION_S.max);
