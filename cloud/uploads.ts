import { randomUUID } from 'node:crypto';
import type { Context } from 'hono';
import { type CloudEnv, HttpError, type ObjectStore } from './contract';
import { requireCaller } from './requests';

const MEGABYTE = 1024 * 1024;

/** Browsers give some files no type, or a wrong one; then the ending tells. */
const types = {
  audio: { word: '音频', ending: /\.(mp3|wav|m4a|aac|flac|ogg|opus|weba|webm)$/i, mostBytes: 50 * MEGABYTE },
  image: { word: '图片', ending: /\.(png|jpe?g|webp|gif|avif)$/i, mostBytes: 20 * MEGABYTE },
  video: { word: '视频', ending: /\.(mp4|mov|webm)$/i, mostBytes: 60 * MEGABYTE },
};

/** Keeps the file of the form's field "file" and gives the address that it has from now on. */
export async function saveUpload(
  c: Context<CloudEnv>,
  objects: ObjectStore,
  type: keyof typeof types,
): Promise<string> {
  const { authUid } = requireCaller(c);
  const { word, ending, mostBytes } = types[type];
  const file = await fileOf(c);
  if (!file?.size) throw new HttpError(422, `请选择${word}文件`);
  const itsEnding = ending.exec(file.name)?.[0].toLowerCase();
  if (!file.type.startsWith(`${type}/`) && !itsEnding) throw new HttpError(422, `不支持的${word}格式`);
  if (file.size > mostBytes) throw new HttpError(413, `${word}文件过大`);

  const path = `${authUid}/${randomUUID()}${itsEnding ?? ''}`;
  const contentType = file.type.startsWith(`${type}/`) ? file.type : `${type}/${itsEnding!.slice(1)}`;
  await objects.put('uploads', path, new Uint8Array(await file.arrayBuffer()), contentType, authUid);
  return `${c.get('origin')}/storage/v1/object/public/uploads/${path}`;
}

/** The first file of a form, whatever its field is called. */
export async function fileOf(c: Context): Promise<File | null> {
  const form = await c.req.formData().catch(() => null);
  return [...(form?.values() ?? [])].find((value) => value instanceof File) ?? null;
}
