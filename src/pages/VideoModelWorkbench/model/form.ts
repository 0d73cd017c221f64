import { randomUuid } from '@/lib/crypto/randomUuid';
import { DEFAULT_ONE_CLICK_FORM } from '@/services/mv/model/oneClickMv';
import type { ViduAsset } from '@/services/mv/model/vidu';

export const newSubject = () => ({ id: randomUuid(), name: '', images: [] as ViduAsset[] });
export const KEYFRAME_SECONDS = { min: 2, max: 7 };

export const newKeyframe = () => ({ id: randomUuid(), images: [] as ViduAsset[], prompt: '', duration: 5 });

/** One set of values serves all modes, so switching between them loses nothing. */
export const newForm = () => ({
  ...DEFAULT_ONE_CLICK_FORM,
  mode: '',
  model: '',
  duration: 5,
  resolution: '720p',
  audio: true,
  audioType: 'all',
  recommendedPrompt: false,
  offPeak: false,
  language: 'zh',
  creative: false,
  removeAudio: false,
  referenceType: 'images',
  subjects: [newSubject()],
  keyframes: [newKeyframe(), newKeyframe()],
  sceneTemplate: '',
  story: 'love_story',
  motionVersion: 'motion_control_2.5',
  driveMode: 'text',
  driveText: '',
  voiceId: '',
  speed: 1,
  replacedObject: '',
  startFrom: 0,
  upscaleResolution: '1080p',
  recommendationTypes: ['img2video'],
  recommendationCount: 5,
  recommendationResolution: '360p',
  videos: [] as ViduAsset[],
  /** Why the last submission failed. */
  error: '',
});

export type ViduForm = ReturnType<typeof newForm>;

/** The names of the form's fields of this type. */
export type FieldOf<Value> = {
  [Name in keyof ViduForm]: ViduForm[Name] extends Value ? Name : never;
}[keyof ViduForm];

export type ChangeForm = (patch: Partial<ViduForm> | ((form: ViduForm) => Partial<ViduForm>)) => void;
