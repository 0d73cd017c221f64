import { isRecord, type JsonRecord } from '@/lib/values';

/** The creation preset of a song in the names that the forms use; all seven, so that they replace older ones. */
export const stylePresetFields = (preset: unknown): JsonRecord =>
  isRecord(preset)
    ? {
        duration: preset.duration,
        instruments: preset.instruments,
        instDesc: preset.inst_desc,
        vocalType: preset.vocal_type,
        vocalTone: preset.vocal_tone,
        vocalLang: preset.vocal_lang,
        isInstrumental: preset.is_instrumental,
      }
    : {};
