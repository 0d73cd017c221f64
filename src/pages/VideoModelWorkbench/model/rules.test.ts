import { expect, test } from 'vitest';
import {
  DEFAULT_VIDU_CAPABILITIES,
  VIDU_ASPECT_RATIOS,
  type ViduCapabilities,
  type ViduModeId,
} from '@/services/mv/model/vidu';
import { newForm, type ViduForm } from './form';
import { layoutOf } from './modes';
import { applyChange, buildViduPayload } from './rules';

type Patch = Partial<ViduForm>;

const capabilities: ViduCapabilities = {
  ...DEFAULT_VIDU_CAPABILITIES,
  aspect_ratios: VIDU_ASPECT_RATIOS,
  modes: [
    { id: 'text_to_video', group: 'generate', result_kind: 'video', models: ['viduq3-pro', 'viduq2-pro'] },
    { id: 'reference_to_video', group: 'generate', result_kind: 'video', models: ['viduq3-mix', 'viduq3'] },
  ],
};

const assets = (count: number, prefix = 'i') =>
  Array.from({ length: count }, (_, index) => ({ key: `${prefix}${index}`, name: '' }));
const after = (...patches: Patch[]) =>
  patches.reduce<ViduForm>((form, patch) => applyChange(form, patch, capabilities), newForm());
const images = assets(1);
const videos = assets(1, 'v');
const audios = assets(1, 'a');
const text = { mode: 'text_to_video' };
const reference = { mode: 'reference_to_video' };

test.each<[string, Patch[], Patch]>([
  ['a mode takes its first model', [text, reference], { model: 'viduq3-mix' }],
  ['a mode without models takes none', [text, { mode: 'upscale' }], { model: '' }],
  ['subjects leave the mix model', [reference, { referenceType: 'subjects' }], { model: 'viduq3' }],
  ['also when it comes with the mode', [{ referenceType: 'subjects' }, reference], { model: 'viduq3' }],
  [
    'the mix model has limits',
    [text, { resolution: '540p', offPeak: true }, reference],
    { resolution: '720p', offPeak: false },
  ],
  ['a silent Q3 video is never off-peak', [text, { offPeak: true }, { audio: false }], { offPeak: false }],
  [
    'a silent Q2 video may be',
    [text, { model: 'viduq2-pro', offPeak: true, audio: false }],
    { offPeak: true },
  ],
  ['a short duration is raised', [{ mode: 'one_click_ad' }], { duration: 8 }],
  ['a long one is cut', [text, { duration: 10 }, { mode: 'video_extension' }], { duration: 7 }],
  ['a typed one stays', [text, { duration: 99 }, { title: 'x' }], { duration: 99 }],
  ['a ratio that is not offered', [text, { aspectRatio: '3:4' }, reference], { aspectRatio: '16:9' }],
  [
    'the MV has one resolution',
    [text, { resolution: '1080p' }, { mode: 'one_click_mv' }],
    { resolution: '720p' },
  ],
  [
    'images beyond a limit are removed for good',
    [reference, { images: assets(5) }, { mode: 'image_to_video' }, reference],
    { images },
  ],
  ['a mode without images cuts none', [reference, { images: assets(5) }, text], { images: assets(5) }],
  ['an error belongs to its mode', [text, { error: 'no' }, reference], { error: '' }],
])('%s', (_name, patches, expected) => {
  expect(after(...patches)).toMatchObject(expected);
});

const frame = (id: string) => ({ id, images: assets(1, id), prompt: ' p ', duration: 3 });

/** Every field of the patch is needed. */
const requirements: Record<ViduModeId, [Patch, object]> = {
  text_to_video: [{ prompt: ' sea ' }, { prompt: 'sea', model: 'viduq3-pro', audio: true }],
  image_to_video: [{ images }, { images: ['i0'] }],
  start_end_to_video: [{ images: assets(2) }, { images: ['i0', 'i1'] }],
  reference_to_video: [
    { prompt: 'p', referenceType: 'subjects', subjects: [{ id: 's', name: ' Mia ', images }] },
    { reference_type: 'subjects', subjects: [{ name: 'Mia', images: ['i0'] }] },
  ],
  multi_frame: [
    { images, keyframes: [frame('a'), frame('b')] },
    { keyframes: [{ image: 'a0', prompt: 'p', duration: 3 }, { image: 'b0' }] },
  ],
  scene_template: [{ images, sceneTemplate: ' hug ' }, { template: 'hug' }],
  template_story: [{ images }, { story: 'love_story' }],
  one_click_mv: [
    { audios, premiumMode: 'sing', faces: assets(1, 'f') },
    { premium_mv_mode: 'sing', lip_ref_images: ['f0'], audios: ['a0'] },
  ],
  one_click_general: [{ images }, { duration: 5 }],
  one_click_ad: [{ images }, { duration: 8, language: 'zh' }],
  trending_replicate: [
    { images, videos },
    { videos: ['v0'], remove_audio: false },
  ],
  motion_sync: [{ images, videos }, { template: 'motion_control_2.5' }],
  digital_human: [
    { images, driveMode: 'audio', audios },
    { text: '', audios: ['a0'] },
  ],
  video_extension: [{ videos }, { videos: ['v0'] }],
  lip_sync: [
    { videos, driveText: ' abcd ' },
    { text: 'abcd', audios: [], speed: 1 },
  ],
  upscale: [{ videos }, { upscale_resolution: '1080p' }],
  video_replacement: [
    { videos, images, replacedObject: ' car ' },
    { object: 'car', start_from: 0 },
  ],
  prompt_recommendation: [{ images }, { recommendation_types: ['img2video'], count: 5 }],
};

test.each(Object.entries(requirements))(
  '%s asks for all its inputs and sends them',
  (mode, [patch, payload]) => {
    const form = after({ mode }, patch);
    expect(layoutOf(form).isComplete).toBe(true);
    expect(buildViduPayload(form)).toMatchObject(payload);
    for (const omitted of Object.keys(patch)) {
      const others = Object.fromEntries(Object.entries(patch).filter(([name]) => name !== omitted));
      expect(layoutOf(after({ mode }, others)).isComplete, omitted).toBe(false);
    }
  },
);

test('a keyframe of an impossible length holds the order back', () => {
  const keyframes = [frame('a'), { ...frame('b'), duration: 9 }];
  expect(layoutOf(after({ mode: 'multi_frame' }, { images, keyframes })).isComplete).toBe(false);
});

test('lip sync needs four characters, the digital human one', () => {
  const spoken = { images, videos, driveText: ' abc ' };
  expect(layoutOf(after({ mode: 'lip_sync' }, spoken)).isComplete).toBe(false);
  expect(layoutOf(after({ mode: 'digital_human' }, spoken)).isComplete).toBe(true);
});

test.each<[string, Patch]>([
  ['text_to_video', { prompt: 'sea' }],
  ['reference_to_video', { prompt: 'sea', referenceType: 'subjects' }],
  ['multi_frame', { images }],
  ['upscale', { videos }],
  ['one_click_mv', { prompt: 'sea', images: assets(6), audios }],
])('%s never sends what only other modes show', (mode, shown) => {
  const ofOtherModes: Patch = {
    ...{ images: assets(6), faces: images, videos, audios },
    ...{ prompt: 'rain', driveText: 'hello', voiceId: 'mia', removeAudio: true, language: 'en' },
  };
  const payload = buildViduPayload(after(ofOtherModes, { mode, ...shown }));
  expect(payload).toEqual(buildViduPayload(after({ mode, ...shown })));
});
