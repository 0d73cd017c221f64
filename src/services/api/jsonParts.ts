import { wait } from '@/lib/async/timeLimit';
import { cachedByIdentity } from '@/lib/state/cachedByIdentity';
import { isRecord, type JsonRecord } from '@/lib/values';

const MAX_TEXT_CHARACTERS = 5000;

/** What hasn't changed since the last save is not serialised again. */
const partOf = cachedByIdentity(async (value: object): Promise<string | Blob> => {
  const text = JSON.stringify(value);
  if (text.length <= MAX_TEXT_CHARACTERS) return text;
  const blob = new Blob([text]);
  // One that is being left may get no other task.
  if (!document.hidden) await wait(0);
  return blob;
});

async function partsOf(record: JsonRecord, depth: number): Promise<(string | Blob)[]> {
  const parts: (string | Blob)[] = [];
  for (const [key, value] of Object.entries(record)) {
    if (value === undefined) continue;
    parts.push(`${parts.length > 0 ? ',' : ''}${JSON.stringify(key)}:`);
    if (depth > 1 && isRecord(value)) parts.push(...(await partsOf(value, depth - 1)));
    else parts.push(typeof value === 'object' && value ? await partOf(value) : JSON.stringify(value));
  }
  return ['{', ...parts, '}'];
}

/**
 * The JSON body of a large record that is sent again and again and never mutated. The values `depth` levels down are
 * serialised one by one, the long ones in tasks of their own, so that the page stays responsive.
 */
export async function jsonInParts(record: JsonRecord, depth: number): Promise<string | Blob> {
  const parts = await partsOf(record, depth);
  return parts.some((part) => part instanceof Blob) ? new Blob(parts) : parts.join('');
}
