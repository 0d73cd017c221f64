import { afterEach, expect, test, vi } from 'vitest';
import { pickRecorderMimeType, pickVideoRecorderMimeType } from './recorderType';

afterEach(() => vi.unstubAllGlobals());

const codecsOf = (type: string) => type.split('codecs=')[1]?.split(',') ?? [];
const iPhone = (type: string) =>
  /^(audio|video)\/mp4/.test(type) && codecsOf(type).every((codec) => /^(avc1|mp4a)/.test(codec));
const olderAndroid = (type: string) =>
  /^(audio|video)\/webm/.test(type) && codecsOf(type).every((codec) => /^(vp8|vp9|opus)$/.test(codec));

test.each([
  ['an iPhone', iPhone, 'video/mp4;codecs=avc1,mp4a.40.2', 'audio/mp4;codecs=mp4a.40.2'],
  ['an older Android phone', olderAndroid, 'video/webm;codecs=vp9,opus', 'audio/webm;codecs=opus'],
  [
    'a newer one',
    (type: string) => iPhone(type) || olderAndroid(type),
    expect.stringMatching('mp4'),
    expect.stringMatching('mp4'),
  ],
  ['a browser without encoders', () => false, '', ''],
])('%s records in a type that it knows, MP4 if possible', (_, isTypeSupported, video, audio) => {
  vi.stubGlobal('window', { MediaRecorder: { isTypeSupported } });
  expect(pickVideoRecorderMimeType()).toEqual(video);
  expect(pickRecorderMimeType()).toEqual(audio);
});
