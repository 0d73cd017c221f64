import { cutText } from '@/lib/cutText';

const SONG_NAME_LENGTH = 80;
const MV_NAME_LENGTH = 90;
const AUDIO_EXTENSION = /\.(mp3|m4a|aac|wav|flac|ogg)$/i;

const AUDIO_MIME_TYPES = new Map([
  ['m4a', 'audio/mp4'],
  ['mp4', 'audio/mp4'],
  ['aac', 'audio/aac'],
  ['wav', 'audio/wav'],
  ['flac', 'audio/flac'],
  ['ogg', 'audio/ogg'],
]);

const extensionOf = (fileName: string): string => fileName.slice(fileName.lastIndexOf('.') + 1).toLowerCase();

function audioExtension(url: string): string {
  try {
    return AUDIO_EXTENSION.exec(new URL(url).pathname)?.[1]?.toLowerCase() ?? 'mp3';
  } catch {
    return 'mp3';
  }
}

export function musicDownloadFileName(title: string, audioUrl: string): string {
  const name = cutText(title.trim().replace(/[\\/:*?"<>|]+/g, '-'), SONG_NAME_LENGTH);
  return `${name || 'VESARO-Music'}.${audioExtension(audioUrl)}`;
}

export const audioMimeForFileName = (fileName: string): string =>
  AUDIO_MIME_TYPES.get(extensionOf(fileName)) ?? 'audio/mpeg';

/** The MV's title with the extension of the server's file. */
export function mvDownloadFileName({ id, title }: { id: string; title: string }, serverName: string): string {
  const fullName = (title.trim() || `vesaro-mv-${id}`).replace(/[\\/:*?"<>|]/g, '-');
  const name = cutText(fullName, MV_NAME_LENGTH);
  return `${name}.${extensionOf(serverName) || 'mp4'}`;
}
