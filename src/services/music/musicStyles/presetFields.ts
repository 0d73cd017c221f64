import { isRecord, type JsonRecord } from '@/lib/values';

/** A song's creation preset under the forms' field names. All seven are set, to replace older values. */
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
