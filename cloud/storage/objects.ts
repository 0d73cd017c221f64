import type { Database, Media, ObjectStore } from '../contract';

interface Bucket {
  public: boolean;
  max_megabytes: number | null;
}

export function createObjects(db: Database) {
  return {
    async put(bucket, path, bytes, contentType, owner) {
      await db.query(
        `insert into storage.objects (bucket_id, name, bytes, content_type, owner) values ($1, $2, $3, $4, $5)
          on conflict (bucket_id, name) do update
            set bytes = excluded.bytes, content_type = excluded.content_type, owner = excluded.owner`,
        [bucket, path, bytes, contentType, owner ?? null],
      );
    },

    /** Like `put`, but keeps an object that is already there and then returns false. */
    async add(bucket: string, path: string, object: Media, owner: string): Promise<boolean> {
      const added = await db.one(
        `insert into storage.objects (bucket_id, name, bytes, content_type, owner) values ($1, $2, $3, $4, $5)
          on conflict do nothing returning name`,
        [bucket, path, object.bytes, object.contentType, owner],
      );
      return added !== null;
    },

    get: (bucket: string, path: string) =>
      db.one<Media>(
        'select bytes, content_type as "contentType" from storage.objects where bucket_id = $1 and name = $2',
        [bucket, path],
      ),

    async remove(bucket, path) {
      const removed = await db.one(
        'delete from storage.objects where bucket_id = $1 and name = $2 returning name',
        [bucket, path],
      );
      return removed !== null;
    },

    bucket: (id: string) =>
      db.one<Bucket>('select public, max_megabytes from storage.buckets where id = $1', [id]),
  } satisfies ObjectStore & Record<string, unknown>;
}

export type Objects = ReturnType<typeof createObjects>;
