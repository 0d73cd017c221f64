import { renderEdit, renderPreview } from '../api/music/rendering/edits';
import { addTrack, renderMasters, renderMix } from '../api/music/rendering/mixes';
import { renderStems } from '../api/music/rendering/stems';
import { renderMontage } from '../media/clips/montage';
import { drawPoster, drawSprite, renderClip } from '../media/clips/reels';
import {
  drawAvatar,
  drawFrame,
  drawImage,
  drawLookSheet,
  ratioOf,
  redrawImage,
  resizeImage,
} from '../media/images';
import { tintOf } from '../media/painting/tint';
import { playAlong } from '../media/tunes/playAlong';
import { synthesizeTune } from '../media/tunes/tunes';
import { readForm } from './readForm';

/** The functions that run in worker threads. */
export const work = {
  addTrack,
  drawAvatar,
  drawFrame,
  drawImage,
  drawLookSheet,
  drawPoster,
  drawSprite,
  playAlong,
  ratioOf,
  readForm,
  redrawImage,
  renderClip,
  renderEdit,
  renderMasters,
  renderMix,
  renderMontage,
  renderPreview,
  renderStems,
  resizeImage,
  synthesizeTune,
  tintOf,
};

export type Work = typeof work;
