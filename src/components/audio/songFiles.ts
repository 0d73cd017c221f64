/**
 * The types of file choosers that take any song. They are listed one by one, because iPhones offer films for "audio/*"
 * and no songs; some phones name no better type than the last.
 */
export const SONG_FILES =
  '.mp3,.m4a,.aac,.wav,.flac,.ogg,.wma,audio/mpeg,audio/mp4,audio/x-m4a,audio/aac,audio/wav,audio/x-wav,' +
  'audio/flac,audio/x-flac,audio/ogg,audio/x-ms-wma,application/octet-stream';
