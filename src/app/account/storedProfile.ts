import { userRecord } from '@/lib/storage/userRecord';
import { asText, isRecord, type JsonRecord, trimmedText } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { renewAccessToken } from '@/services/api/accessTokens';
import {
  type RestFilters,
  restInsert,
  restSelect,
  restUpdate,
  restUpdateMatches,
} from '@/services/api/backendRest';
import { failureOf, isRefusal, NotSignedInError } from '@/services/api/failures';
import { detectRegionCode } from '@/services/time/clientTimeZone';
import { type AuthUser, ProfileChangedError } from '@/state/auth';
import { profileCreationRow } from './profileRecords';

const TABLE = 'user_profiles';
const ownRow = (authUid: string) => ({ auth_id: `eq.${authUid}` });

/** The row that this page has read last, maybe of an earlier account, with what was written since. */
let knownRow: JsonRecord = {};

async function readProfileRow(authUid: string): Promise<JsonRecord | null> {
  const read = () =>
    restSelect<JsonRecord>(TABLE, { select: '*', filters: ownRow(authUid), maybeSingle: true });
  return read().catch(async (error) => {
    // When the user returns after a night, the token has expired.
    if (failureOf(error).kind !== 'signedOut' || !(await renewAccessToken(authUid))) throw error;
    return read();
  });
}

async function createProfileRow(user: AuthUser, language: string): Promise<JsonRecord | null> {
  try {
    const row = await restInsert(TABLE, profileCreationRow(user, detectRegionCode(language)));
    if (!row) console.error('[Auth] auto-create profile failed, fallback profile will be used');
    return row;
  } catch (error) {
    // Another tab or device may have created the row since the read.
    const made = await readProfileRow(user.id).catch(() => null);
    if (!made) console.error('[Auth] auto-create profile failed:', error);
    return made;
  }
}

/**
 * The account's row, created at its first sign-in; null when it can't be created. Throws
 * when it can't be read.
 */
export async function readOrCreateProfileRow(
  user: AuthUser,
  language: string,
  isCurrent: () => boolean,
): Promise<{ row: JsonRecord | null; created: boolean }> {
  const stored = await readProfileRow(user.id);
  const created = !isRecord(stored) && isCurrent();
  const row = created ? await createProfileRow(user, language) : stored;
  if (isCurrent()) knownRow = row ?? {};
  return { row, created };
}

interface Choice {
  value: unknown;
  /** What the row held when the choice was made; missing if it hadn't been read. */
  before?: unknown;
  madeAt: number;
}

/** Choices that the row lacks because their write failed. Otherwise the next start would revert them. */
const unsaved = userRecord<Record<string, Choice>>({
  key: (authUid) => `vesaro_unsaved_choices_${authUid}`,
  parse: (value) =>
    isRecord(value) && Object.values(value).every(isRecord)
      ? (value as unknown as Record<string, Choice>)
      : null,
  isEmpty: (choices) => Object.keys(choices).length === 0,
});

const forget = (authUid: string, isDone: (name: string, choice: Choice) => boolean) =>
  unsaved.update(authUid, (kept) =>
    Object.fromEntries(Object.entries(kept ?? {}).filter(([name, choice]) => !isDone(name, choice))),
  );

/**
 * An update that matches no row succeeds without storing anything; then the row is inserted. With a
 * `condition`, no match means that the row was changed meanwhile.
 */
export async function saveProfileFields(
  user: AuthUser,
  fields: JsonRecord,
  language: string,
  condition?: RestFilters,
): Promise<void> {
  forget(user.id, (name) => name in fields);
  const update = () => restUpdateMatches(TABLE, { ...ownRow(user.id), ...condition }, fields);
  const hasRow = await update().catch((error) => {
    // The outcome is unknown, and a repeated update does no harm.
    if (failureOf(error).kind !== 'unknown') throw error;
    return update();
  });
  if (hasRow) return;
  if (condition) throw new ProfileChangedError();
  const row = { ...profileCreationRow(user, detectRegionCode(language)), ...fields, auth_id: user.id };
  await restInsert(TABLE, row);
}

/** The region to store if the row has none. */
export const missingRegion = (row: JsonRecord, language: string): string | null =>
  trimmedText(row.region_code) ? null : detectRegionCode(language);

/** The choices to write again, without those that another device has replaced in the row since. */
export function unsavedChoices(authUid: string, row: JsonRecord | null): JsonRecord | null {
  const changedAt = Date.parse(asText(row?.updated_at));
  forget(
    authUid,
    (name, { before, madeAt }) => before !== undefined && row?.[name] !== before && changedAt > madeAt,
  );
  const kept = unsaved.read(authUid);
  return kept && Object.fromEntries(Object.entries(kept).map(([name, { value }]) => [name, value]));
}

let lastWrite: Promise<unknown> = Promise.resolve();

/**
 * Writes settings to the account's row one after the other, so that the later of two quick choices wins.
 * Those that can't be written are kept on the device.
 */
export async function saveChoices(authUid: string, fields: JsonRecord): Promise<void> {
  const isKept = unsaved.update(authUid, (kept) => {
    const choices = { ...kept };
    for (const [name, value] of Object.entries(fields)) {
      // Writing a choice again doesn't make it newer.
      if (choices[name]?.value === value) continue;
      const before = knownRow.auth_id === authUid ? knownRow[name] : undefined;
      choices[name] = { value, before, madeAt: Date.now() };
    }
    return choices;
  });
  // Newer choices stay pending.
  const isDone = (name: string, { value }: Choice) => fields[name] === value;
  const write = lastWrite.then(async () => {
    // With another account's token the update would match no row, and still look successful.
    if (getAuthUid() !== authUid) throw new NotSignedInError();
    // A value that isn't pending any more is already stored, or was replaced by a newer choice.
    const kept = unsaved.read(authUid);
    const open = Object.entries(fields).filter(([name, value]) => !isKept || kept?.[name]?.value === value);
    if (open.length === 0) return;
    await restUpdate(TABLE, ownRow(authUid), Object.fromEntries(open));
    knownRow = { ...knownRow, ...Object.fromEntries(open) };
  });
  lastWrite = write.catch(() => {});
  try {
    await write;
  } catch (error) {
    if (isRefusal(error)) forget(authUid, isDone);
    throw error;
  }
  forget(authUid, isDone);
}
