/*
 * Checks a chosen audio file by name and size before upload. Covers and the other tools differ in
 * formats and limits.
 */
import { coverText } from './labels';

const MEGABYTE = 1024 * 1024;

type AudioFile = Pick<File, 'name' | 'size'>;

export const COVER_FILE_TYPES = 'audio/mp3,audio/flac,audio/mpeg,audio/x-flac,.mp3,.flac';
export const TOOL_FILE_TYPES = 'audio/mpeg,audio/mp3,audio/mp4,audio/x-m4a,.mp3,.m4a';

/** The error text, or an empty text for a file that may be uploaded. */
export function validateCoverFile({ name, size }: AudioFile): string {
  if (!/\.(mp3|flac)$/i.test(name)) return coverText('tool_cover_format_error');
  return size > 20 * MEGABYTE ? coverText('tool_cover_size_error') : '';
}

/**
 * The ending counts in upper or lower case. A file of exactly 10,485,760 bytes passes; one byte
 * more is refused.
 */
export function validateToolAudioFile({ name, size }: AudioFile): string {
  if (!/\.(mp3|m4a)$/i.test(name)) return coverText('tool_mureka_format_error');
  return size > 10 * MEGABYTE ? coverText('tool_mureka_size_error') : '';
}
