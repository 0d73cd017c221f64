import { decodeAudio } from '../../../media/decodeAudio';
import { encodeAudio, type RenderedAudio } from './audioFiles';
import { splitBands } from './effects';

/** The stems of a song, from the highest register down. */
export const renderStems = async (file: Uint8Array<ArrayBuffer>, count: number): Promise<RenderedAudio[]> =>
  splitBands(await decodeAudio(file), count)
    .reverse()
    .map(encodeAudio);
