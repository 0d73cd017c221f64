import { randomUUID } from 'node:crypto';
import type { Context } from 'hono';
import { type CloudEnv, HttpError, type ObjectStore } from './contract';
import { probeAudio } from './media/probeAudio';
import { requireCaller } from './requests';
import { inThread } from './threads/inThread';
import type { UploadedForm } from './threads/readForm';

const MEGABYTE = 1024 * 1024;

/** Browsers report no type or a wrong one for some files; then the extension decides. */
const types = {
  audio: {
    label: '音频',
    extension: /\.(mp3|wav|m4a|aac|flac|ogg|opus|weba|webm)$/i,
    maxBytes: 50 * MEGABYTE,
  },
  image: { label: '图片', extension: /\.(png|jpe?g|webp|gif|avif)$/i, maxBytes: 20 * MEGABYTE },
  video: { label: '视频', extension: /\.(mp4|mov|webm)$/i, maxBytes: 60 * MEGABYTE },
};

/** The first bytes of WebM, MP4, older MOV files, AVI, FLV, MXF and MPEG transport streams. */
const VIDEO = /^(?:.E\xdf\xa3|.{4}(?:ftyp|moov|mdat|wide|free)|RIFF|FLV|..\+4|G.{187}G)/s;

async function isReadable(bytes: Uint8Array<ArrayBuffer>, type: keyof typeof types): Promise<boolean> {
  // The thread takes its input away, so it gets a copy.
  if (type === 'image') return (await inThread('tintOf', bytes.slice())) !== null;
  if (type === 'audio') return (await probeAudio(bytes)) !== null;
  return VIDEO.test(Buffer.from(bytes.subarray(0, 200)).toString('latin1'));
}

/** Stores the form's file and returns its public URL. */
export async function saveUpload(
  c: Context<CloudEnv>,
  objects: ObjectStore,
  type: keyof typeof types,
): Promise<string> {
  const { authUid } = requireCaller(c);
  const { label, extension, maxBytes } = types[type];
  const { file } = await formOf(c);
  if (!file?.bytes.length) throw new HttpError(422, `请选择${label}文件`);
  const fileExtension = extension.exec(file.name)?.[0].toLowerCase();
  if (!file.type.startsWith(`${type}/`) && !fileExtension) throw new HttpError(422, `不支持的${label}格式`);
  if (file.bytes.length > maxBytes) throw new HttpError(413, `${label}文件过大`);
  if (!(await isReadable(file.bytes, type))) throw new HttpError(422, `无法读取的${label}文件`);

  const path = `${authUid}/${randomUUID()}${fileExtension ?? ''}`;
  const contentType = file.type.startsWith(`${type}/`) ? file.type : `${type}/${fileExtension!.slice(1)}`;
  await objects.put('uploads', path, file.bytes, contentType, authUid);
  return `${c.get('origin')}/storage/v1/object/public/uploads/${path}`;
}

const forms = new WeakMap<Context['req'], Promise<UploadedForm>>();

/** The uploaded form; empty if the body isn't one. */
export function formOf({ req }: Context): Promise<UploadedForm> {
  const read = () => inThread('readForm', req.raw.body, req.header('content-type') ?? '');
  const form = forms.get(req) ?? read().catch(() => ({ fields: {}, file: null }));
  forms.set(req, form);
  return form;
}
