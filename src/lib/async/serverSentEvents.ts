const LINE_BREAK = /\r?\n/;
const BLANK_LINE = /\r?\n\r?\n/;
const DATA_FIELD = 'data:';

const dataOf = (event: string): string =>
  event
    .split(LINE_BREAK)
    .filter((line) => line.startsWith(DATA_FIELD))
    .map((line) => line.slice(DATA_FIELD.length).trim())
    .join('\n');

/**
 * Calls back with the data of each complete event until the body ends. For streams that need request headers,
 * which `EventSource` can't send.
 */
export async function readServerSentEvents(
  body: ReadableStream<Uint8Array>,
  onData: (data: string) => void,
): Promise<void> {
  const reader = body.getReader();
  const decoder = new TextDecoder();
  let unfinished = '';
  for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
    const events = (unfinished + decoder.decode(chunk.value, { stream: true })).split(BLANK_LINE);
    unfinished = events.pop() ?? '';
    for (const data of events.map(dataOf)) if (data) onData(data);
  }
}
