import { asRecord, type JsonRecord } from '@/lib/values';
import { toText, toTrimmedString } from '../fields';

const SCHEMA_VERSION = 'visual-style-plan-v1';
const DESCRIPTION_FIELDS = ['visual_style', 'color_lighting', 'grain_texture'];

/** The visual style of a script. Unknown fields are sent back to the server unchanged. */
export interface VisualStylePlan extends JsonRecord {
  schema_version: typeof SCHEMA_VERSION;
  source: 'library' | 'generated';
  library_version: string | null;
  fingerprint: string;
  mode: JsonRecord & {
    id: string;
    version: string;
    name_zh: string;
    name_en: string;
    natural_language: JsonRecord;
  };
}

export function normalizeVisualStylePlan(value: unknown): VisualStylePlan | null {
  const plan = asRecord(value);
  const mode = asRecord(plan.mode);
  const description = asRecord(mode.natural_language);
  const required = [mode.id, mode.version, ...DESCRIPTION_FIELDS.map((field) => description[field])];
  if (plan.schema_version !== SCHEMA_VERSION || !required.every(toTrimmedString)) return null;
  return {
    ...plan,
    schema_version: SCHEMA_VERSION,
    source: plan.source === 'library' ? 'library' : 'generated',
    library_version: toText(plan.library_version) || null,
    fingerprint: toText(plan.fingerprint),
    mode: {
      ...mode,
      id: toTrimmedString(mode.id),
      version: toTrimmedString(mode.version),
      name_zh: toText(mode.name_zh),
      name_en: toText(mode.name_en),
      natural_language: description,
    },
  };
}
