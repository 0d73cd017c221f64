/**
 * The types to record in, best first. Every phone plays MP4; older iPhones play no WebM, and no iPhone keeps it
 * among its photos. `avc1` without a profile lets the browser choose one that suits the size of the picture.
 */
const VIDEO_TYPES = [
  'video/mp4;codecs=avc1,mp4a.40.2',
  'video/mp4',
  'video/webm;codecs=vp9,opus',
  'video/webm;codecs=vp8,opus',
  'video/webm',
];
const AUDIO_TYPES = [
  'audio/mp4;codecs=mp4a.40.2',
  'audio/mp4',
  'audio/webm;codecs=opus',
  'audio/webm',
  'audio/ogg;codecs=opus',
];

/** Empty if the device can record none of the types. */
const firstSupported = (types: string[]): string =>
  types.find((type) => window.MediaRecorder?.isTypeSupported?.(type)) ?? '';

export const pickVideoRecorderMimeType = (): string => firstSupported(VIDEO_TYPES);

export const pickRecorderMimeType = (): string => firstSupported(AUDIO_TYPES);
