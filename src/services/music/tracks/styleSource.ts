import type { JsonRecord } from '@/lib/values';
import { stylePresetFields } from '../musicStyles/presetFields';

const STYLE_COLUMNS = ['genre', 'moods', 'grooves', 'bpm', 'scale', 'time_sig', 'style_preset'];

/** Whether the row contains style columns. One with only a URL doesn't mean that the song has no style. */
export const tellsStyle = (row: JsonRecord): boolean =>
  STYLE_COLUMNS.some((column) => row[column] !== undefined && row[column] !== null);

/** The style fields of a row, which a track and its style source share. */
export const styleOfRow = (row: JsonRecord) => ({
  genre: row.genre,
  moods: row.moods,
  grooves: row.grooves,
  bpm: row.bpm,
  scale: row.scale,
  timeSig: row.time_sig,
  lyrics: row.lyrics,
});

/** The values of a server row's song with which a creation form can be filled in. */
export const styleSourceOfRow = (row: JsonRecord): JsonRecord => ({
  ...styleOfRow(row),
  isInstrumental: row.is_instrumental,
  ...stylePresetFields(row.style_preset),
});
