import { localDatabase } from '@/lib/storage/indexedDb';
import { userRecord } from '@/lib/storage/userRecord';
import { isRecord, type JsonRecord } from '@/lib/values';
import { readForm, type SimpleMvForm } from './form';

const DRAFT_VERSION = 1;
const FILES = 'files';

interface StoredFile {
  name: string;
  type?: string;
  lastModified?: number;
  blob?: Blob;
}

interface SimpleMvDraftFiles {
  userId: string;
  audio?: StoredFile;
  background?: StoredFile;
  updatedAt: number;
}

const settings = userRecord<JsonRecord>({
  key: (userId) => `simple_mv_draft_v1__${userId}`,
  parse: (json) => (isRecord(json) && json.version === DRAFT_VERSION ? json : null),
});

const database = localDatabase({
  name: 'vesaro-simple-mv-drafts',
  version: 1,
  upgrade(db) {
    if (!db.objectStoreNames.contains(FILES)) db.createObjectStore(FILES, { keyPath: 'userId' });
  },
});

const toStored = (file: File | null): StoredFile | undefined =>
  file ? { name: file.name, type: file.type, lastModified: file.lastModified, blob: file } : undefined;

function toFile(stored: StoredFile | undefined): File | null {
  if (!stored?.blob) return null;
  const { blob, name, type, lastModified } = stored;
  return new File([blob], name, { type: type || blob.type, lastModified: lastModified || Date.now() });
}

const readSimpleMvDraftFiles = (userId: string) => database.get<SimpleMvDraftFiles>(FILES, userId);

async function writeSimpleMvDraftFiles(
  userId: string,
  audio: File | null,
  background: File | null,
): Promise<void> {
  const record: SimpleMvDraftFiles = {
    userId,
    audio: toStored(audio),
    background: toStored(background),
    updatedAt: Date.now(),
  };
  if (audio || background) await database.put(FILES, record);
  else await database.run(FILES, 'readwrite', (store) => store.delete(userId));
}

/** Never fails: files that can't be read back are left out. */
export async function loadSimpleMvDraft(userId: string): Promise<SimpleMvForm | null> {
  const stored = settings.read(userId);
  if (!stored) return null;
  const files = await readSimpleMvDraftFiles(userId).catch(() => undefined);
  return readForm(stored, toFile(files?.audio), toFile(files?.background));
}

/** The settings go first, so that they are kept where the files can't be. */
export async function saveSimpleMvDraft(userId: string, form: SimpleMvForm): Promise<void> {
  if (!userId) return;
  const { localAudioFile, localBackgroundFile, ...fields } = form;
  if (!settings.write(userId, { version: DRAFT_VERSION, ...fields, updatedAt: Date.now() })) {
    throw new Error('local_storage_write_failed');
  }
  await writeSimpleMvDraftFiles(userId, localAudioFile, localBackgroundFile);
}

export async function clearSimpleMvDraft(userId: string): Promise<void> {
  settings.remove(userId);
  await writeSimpleMvDraftFiles(userId, null, null).catch(() => {});
}
