import { singleFlight } from '@/lib/async/singleFlight';
import { readText, writeText } from '@/lib/storage/storedRecord';
import { parseJson } from '@/lib/values';
import { placeCover } from './diaryCovers';
import { type DiaryList, entriesIn, LEGACY_ENTRIES_KEY } from './diaryList';
import { type StoredDiaryEntry, toStoredEntry, withCreationTime } from './model/diaryEntry';

const TIME_ID = /^\d+$/;

/** The oldest versions used a memo's time as its id. None of those memos has ever been on the server. */
const asUnsent = (entry: StoredDiaryEntry): StoredDiaryEntry =>
  TIME_ID.test(entry.id) ? { ...withCreationTime(entry), id: crypto.randomUUID(), pendingSync: true } : entry;

/** Moves the list of old app versions, whose covers were inline, into the account's list. */
async function adoptLegacyList(list: DiaryList): Promise<void> {
  const isInPlace = list.key === LEGACY_ENTRIES_KEY;
  const ownIds = new Set(isInPlace ? [] : list.read().map(({ id }) => id));
  const legacyEntries = entriesIn(parseJson(readText(LEGACY_ENTRIES_KEY))).filter(
    ({ id }) => !ownIds.has(id),
  );
  if (legacyEntries.length === 0) return;

  const converted = new Map<string, StoredDiaryEntry>();
  for (const entry of legacyEntries) {
    const unsent = asUnsent(entry);
    converted.set(entry.id, toStoredEntry(unsent, (await placeCover(unsent)) ?? unsent));
  }
  list.mutateEntries((entries) => {
    if (isInPlace) {
      // Records in the current form may have been edited while the covers were stored.
      return entries.map((entry) => ('image' in entry && converted.get(entry.id)) || entry);
    }
    for (const { id } of entries) converted.delete(id);
    return [...entries, ...converted.values()];
  });
}

function fillCreationTimes(list: DiaryList): void {
  list.mutateEntries((entries) => {
    const filled = entries.map(withCreationTime);
    return filled.some((entry, index) => entry !== entries[index]) ? filled : entries;
  });
}

const MIGRATIONS = [
  { flag: 'diary_store_v2_migrated', migrate: adoptLegacyList },
  { flag: 'diary_store_time_model_migrated', migrate: fillCreationTimes },
];

const running = new Map<string, Promise<void>>();

/** Each migration runs once per device, on the list of the user who is signed in at that time. */
export const migrateDiaryList = (list: DiaryList): Promise<void> =>
  singleFlight(running, 'device', async () => {
    for (const { flag, migrate } of MIGRATIONS) {
      if (readText(flag)) continue;
      await migrate(list);
      writeText(flag, '1');
    }
  });
