import type { JsonRecord } from '@/lib/values';
import { stylePresetFields } from '../musicStyles/presetFields';

const STYLE_COLUMNS = ['genre', 'moods', 'grooves', 'bpm', 'scale', 'time_sig', 'style_preset'];

/** An answer about the URL alone says nothing of the style, and must not pass for one without any. */
export const tellsStyle = (row: JsonRecord): boolean =>
  STYLE_COLUMNS.some((column) => row[column] !== undefined && row[column] !== null);

/** The fields of a row that a track and its style source have in common. */
export const styleOfRow = (row: JsonRecord) => ({
  genre: row.genre,
  moods: row.moods,
  grooves: row.grooves,
  bpm: row.bpm,
  scale: row.scale,
  timeSig: row.time_sig,
  lyrics: row.lyrics,
});

/** What a creation form takes over from the song of a server row. */
export const styleSourceOfRow = (row: JsonRecord): JsonRecord => ({
  ...styleOfRow(row),
  isInstrumental: row.is_instrumental,
  ...stylePresetFields(row.style_preset),
});
