import { mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type DatabaseHandle, openDatabase } from '../db';
import { openObjects } from './objects';

let db: DatabaseHandle;
let folder: string;
beforeAll(async () => {
  db = await openDatabase();
  folder = await mkdtemp(join(tmpdir(), 'objects-'));
});
afterAll(async () => {
  await db.close();
  await rm(folder, { recursive: true });
});

const bytes = (text: string) => new TextEncoder().encode(text);

it('keeps exactly the files that rows refer to, however a row is deleted', async () => {
  await writeFile(join(folder, 'of-a-killed-upload'), '');
  const objects = await openObjects(db, folder);
  expect(await readdir(folder)).toEqual([]);

  await objects.put('uploads', 'a', bytes('first'), 'text/plain');
  await objects.put('uploads', 'a', bytes('second'), 'text/plain');
  const refused = { bytes: bytes('third'), contentType: 'text/plain' };
  expect(await objects.add('uploads', 'a', refused, crypto.randomUUID())).toBe(false);
  await expect.poll(() => readdir(folder)).toHaveLength(1);
  expect((await objects.get('uploads', 'a'))?.bytes).toEqual(bytes('second'));

  await db.query("delete from storage.objects where name = 'a'");
  await expect.poll(() => readdir(folder)).toEqual([]);
});
