import { onPageLeave, onWake } from '@/lib/dom/wakeEvents';
import { cachedByIdentity } from '@/lib/state/cachedByIdentity';
import { isRecord, type JsonRecord } from '@/lib/values';

const MAX_TEXT_CHARACTERS = 5000;

type Part = string | Uint8Array<ArrayBuffer>;

let isLeaving = false;
onPageLeave(() => {
  isLeaving = true;
});
onWake(['visible', 'pageshow'], () => {
  isLeaving = false;
});

/**
 * Yields, so that the page can handle input. A hidden page doesn't wait, because it may be suspended before
 * the next task.
 */
function pause(): Promise<void> {
  if (isLeaving) return Promise.resolve();
  return new Promise((resolve) => {
    const timer = setTimeout(goOn);
    const stopWatching = onPageLeave(goOn);
    function goOn(): void {
      clearTimeout(timer);
      stopWatching();
      resolve();
    }
  });
}

/**
 * Parts that haven't changed since the last save are not serialised again. They are kept as bytes and not as
 * blobs, whose content is in another process that a phone may kill in the background.
 */
const partOf = cachedByIdentity(async (value: object): Promise<Part> => {
  const text = JSON.stringify(value);
  if (text.length <= MAX_TEXT_CHARACTERS) return text;
  const bytes = new TextEncoder().encode(text);
  await pause();
  return bytes;
});

async function partsOf(record: JsonRecord, depth: number): Promise<Part[]> {
  const parts: Part[] = [];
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
  return parts.every((part) => typeof part === 'string') ? parts.join('') : new Blob(parts);
}
