/*
 * Supplies the placeholder leads and reads the user's stored changes to them. Each stored entry is
 * matched with a default by its position, and whatever it lacks or holds in an unknown form comes
 * from that default. The rewrite counters are stored separately and are tied to the slots only by
 * id.
 */
import { asList, isRecord, type JsonRecord } from '@/lib/values';
import { entriesOf, oneOf, optionalText, toNumber, toText } from '../fields';
import { omitUndefined } from '../schema';

type SlotLetter = 'a' | 'b' | 'c' | 'd';
export type MvCharacterPalette = 'cyan' | 'amber' | 'violet' | 'green';

/** A placeholder lead, shown until character images exist. */
export interface MvCharacterSlot {
  id: string;
  nameKey: `character_${SlotLetter}_name`;
  promptKey: `character_${SlotLetter}_prompt`;
  /** The user's own words in place of the text of `promptKey`. */
  promptOverride?: string;
  palette: MvCharacterPalette;
}

export const DEFAULT_MV_CHARACTERS: readonly MvCharacterSlot[] = [
  { id: 'lead-a', nameKey: 'character_a_name', promptKey: 'character_a_prompt', palette: 'cyan' },
  { id: 'lead-b', nameKey: 'character_b_name', promptKey: 'character_b_prompt', palette: 'amber' },
  { id: 'lead-c', nameKey: 'character_c_name', promptKey: 'character_c_prompt', palette: 'violet' },
  { id: 'lead-d', nameKey: 'character_d_name', promptKey: 'character_d_prompt', palette: 'green' },
];

function readSlot(stored: JsonRecord, defaults: MvCharacterSlot): MvCharacterSlot {
  // A value is accepted if any of the default slots uses it, so two slots may share a palette. An
  // unknown one such as "red" gives this slot's own default.
  const known = <Key extends 'nameKey' | 'promptKey' | 'palette'>(key: Key, value: unknown) => {
    const choices = DEFAULT_MV_CHARACTERS.map((slot) => slot[key]);
    return oneOf(choices, defaults[key])(value);
  };
  return omitUndefined({
    id: toText(stored.id) || defaults.id,
    nameKey: known('nameKey', stored.nameKey || stored.name_key),
    promptKey: known('promptKey', stored.promptKey || stored.prompt_key),
    promptOverride: optionalText(stored.promptOverride || stored.prompt_override),
    palette: known('palette', stored.palette),
  });
}

/**
 * Going through the defaults limits the result to their number. An entry that is not a record is
 * left out without moving the others: null followed by a record gives only "lead-b".
 */
export function normalizeCharacterSlots(value: unknown): MvCharacterSlot[] {
  const slots = DEFAULT_MV_CHARACTERS.flatMap((defaults, index) => {
    const stored = asList(value)[index];
    return isRecord(stored) ? [readSlot(stored, defaults)] : [];
  });
  // The list is copied so that a caller who changes it does not alter the shared defaults.
  return slots.length > 0 ? slots : [...DEFAULT_MV_CHARACTERS];
}

/** How often each slot's prompt was rewritten, by slot id. */
export function normalizeCharacterRevision(value: unknown): Record<string, number> {
  // An empty count becomes 0 and is kept, while negative or unreadable counts are dropped.
  const counters = entriesOf(value).map(([slotId, count]) => [slotId, toNumber(count || 0)] as const);
  return Object.fromEntries(counters.filter(([, count]) => Number.isFinite(count) && count >= 0));
}
