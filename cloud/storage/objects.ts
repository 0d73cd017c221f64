import { randomUUID } from 'node:crypto';
import { mkdir, open, readdir, rm, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { ByteSource } from '../bytes';
import type { ObjectStore } from '../contract';
import type { DatabaseHandle } from '../db';

interface Bucket {
  public: boolean;
  max_megabytes: number | null;
  /** Null allows all. */
  allowed_mime_types: string[] | null;
}

export interface StoredObject {
  bytes: ByteSource;
  contentType: string;
}

export interface Upload {
  bytes: Uint8Array | ReadableStream;
  contentType: string;
}

/** The stored objects: their rows are in the database, their bytes are files in `folder`. */
export async function openObjects(db: DatabaseHandle, folder: string) {
  const pathOf = (file: string) => join(folder, file);
  const discard = (file: string) => rm(pathOf(file), { force: true });

  await mkdir(folder, { recursive: true });
  // A killed run may have written a file without its row, or deleted a row without its file.
  const rows = await db.query<{ file: string }>('select file from storage.objects where file is not null');
  const named = new Set(rows.map(({ file }) => file));
  await Promise.all((await readdir(folder)).filter((file) => !named.has(file)).map(discard));
  await db.listen('discarded_file', (file) => void discard(file));

  /**
   * Writes the file first, so that no row refers to a missing file. `record` returns whether a row refers to
   * it now.
   */
  async function store(
    bytes: Uint8Array | ReadableStream,
    record: (file: string) => Promise<boolean>,
  ): Promise<boolean> {
    const file = randomUUID();
    let isRecorded = false;
    try {
      await writeFile(pathOf(file), bytes);
      isRecorded = await record(file);
    } finally {
      if (!isRecorded) await discard(file);
    }
    return isRecorded;
  }

  async function moveToFile(bucket: string, path: string): Promise<void> {
    const kept = await db.one<{ bytes: Uint8Array }>(
      'select bytes from storage.objects where bucket_id = $1 and name = $2 and file is null',
      [bucket, path],
    );
    const record = async (file: string) => {
      const moved = await db.one(
        `update storage.objects set file = $3, bytes = null
          where bucket_id = $1 and name = $2 and file is null returning name`,
        [bucket, path, file],
      );
      return moved !== null;
    };
    if (kept) await store(kept.bytes, record);
  }

  async function find(bucket: string, path: string): Promise<StoredObject | null> {
    const row = await db.one<{ file: string | null; contentType: string }>(
      'select file, content_type as "contentType" from storage.objects where bucket_id = $1 and name = $2',
      [bucket, path],
    );
    if (!row) return null;
    if (!row.file) {
      await moveToFile(bucket, path);
      return find(bucket, path);
    }
    return { bytes: await fileSource(pathOf(row.file)), contentType: row.contentType };
  }

  return {
    find,

    async put(bucket, path, bytes, contentType, owner?: string) {
      await store(bytes, async (file) => {
        await db.query(
          `insert into storage.objects (bucket_id, name, file, content_type, owner) values ($1, $2, $3, $4, $5)
            on conflict (bucket_id, name) do update
              set file = excluded.file, bytes = null, content_type = excluded.content_type, owner = excluded.owner`,
          [bucket, path, file, contentType, owner ?? null],
        );
        return true;
      });
    },

    /** Like `put`, but doesn't replace an existing object, and returns false if there is one. */
    add: (bucket: string, path: string, object: Upload, owner: string): Promise<boolean> =>
      store(object.bytes, async (file) => {
        const added = await db.one(
          `insert into storage.objects (bucket_id, name, file, content_type, owner) values ($1, $2, $3, $4, $5)
            on conflict do nothing returning name`,
          [bucket, path, file, object.contentType, owner],
        );
        return added !== null;
      }),

    async get(bucket, path) {
      const object = await find(bucket, path);
      return object && { ...object, bytes: await object.bytes.subarray(0, object.bytes.byteLength) };
    },

    async remove(bucket, path) {
      const removed = await db.one(
        'delete from storage.objects where bucket_id = $1 and name = $2 returning name',
        [bucket, path],
      );
      return removed !== null;
    },

    bucket: (id: string) => db.one<Bucket>('select * from storage.buckets where id = $1', [id]),
  } satisfies ObjectStore & Record<string, unknown>;
}

export type Objects = Awaited<ReturnType<typeof openObjects>>;

async function fileSource(path: string): Promise<ByteSource> {
  const { size } = await stat(path);
  return {
    byteLength: size,
    async subarray(start, end) {
      const bytes = new Uint8Array(end - start);
      const file = await open(path);
      try {
        await file.read(bytes, 0, bytes.length, start);
      } finally {
        await file.close();
      }
      return bytes;
    },
  };
}
