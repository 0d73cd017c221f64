interface FormFile {
  name: string;
  type: string;
  bytes: Uint8Array<ArrayBuffer>;
}

export interface UploadedForm {
  fields: Record<string, string>;
  /** The first file, whatever its field is called. */
  file: FormFile | null;
}

export async function readForm(body: ReadableStream | null, contentType: string): Promise<UploadedForm> {
  const form = await new Response(body, { headers: { 'content-type': contentType } }).formData();
  const fields: UploadedForm['fields'] = {};
  let file: FormFile | null = null;
  for (const [key, value] of form) {
    if (typeof value === 'string') fields[key] = value;
    else file ??= { name: value.name, type: value.type, bytes: new Uint8Array(await value.arrayBuffer()) };
  }
  return { fields, file };
}
