import { decodeAudio, encodeAudio, type RenderedAudio } from './audioFiles';
import { splitBands } from './effects';

/** The stems of a song, from the highest register down. */
export const renderStems = (file: Uint8Array<ArrayBuffer>, count: number): RenderedAudio[] =>
  splitBands(decodeAudio(file), count).reverse().map(encodeAudio);
