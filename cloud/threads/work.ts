import { renderEdit, renderPreview } from '../api/music/rendering/edits';
import { addTrack, renderMasters, renderMix } from '../api/music/rendering/mixes';
import { renderStems } from '../api/music/rendering/stems';
import { drawAvatar, drawImage, drawLookSheet } from '../media/images';
import { synthesizeTune } from '../media/tunes/tunes';
import { readForm } from './readForm';

/** What the threads do. */
export const work = {
  addTrack,
  drawAvatar,
  drawImage,
  drawLookSheet,
  readForm,
  renderEdit,
  renderMasters,
  renderMix,
  renderPreview,
  renderStems,
  synthesizeTune,
};

export type Work = typeof work;
