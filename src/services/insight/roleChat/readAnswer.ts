import { within } from '@/lib/async/timeLimit';
import { asRecord, asText, type JsonRecord, parseJson } from '@/lib/values';
import { ThinkFilter } from './ThinkFilter';

const DATA_FIELD = 'data:';

export interface AnswerReading {
  hidesReasoning: boolean;
  /** The limit for each single read, so that an answer can stream for any length of time. */
  readLimitMs?: number;
  /** Never called with an empty text. */
  onText(text: string): void;
}

export interface AnswerEnd {
  /** False when the stream closed without the server saying that the answer is complete. */
  isComplete: boolean;
  conversationId: string;
}

/** Unlike in standard server-sent events, every data line is a separate event. */
const eventsOf = (block: string): JsonRecord[] =>
  block
    .split('\n')
    .filter((line) => line.startsWith(DATA_FIELD))
    .map((line) => asRecord(parseJson(line.slice(DATA_FIELD.length).trim())));

function timeOut(): never {
  throw new Error('Stream timeout');
}

/** Throws when the server reports an error or stops sending. The caller closes the request. */
export async function readAnswer(
  body: ReadableStream<Uint8Array>,
  { hidesReasoning, readLimitMs, onText }: AnswerReading,
): Promise<AnswerEnd> {
  const reader = body.getReader();
  const decoder = new TextDecoder();
  const thinkFilter = hidesReasoning ? new ThinkFilter() : null;
  const end: AnswerEnd = { isComplete: false, conversationId: '' };
  const show = (text = '') => text && onText(text);

  function handle({ event, answer, conversation_id, message }: JsonRecord): void {
    if (event === 'error') throw new Error(asText(message) || 'Stream error');
    if (event === 'message') show(thinkFilter?.filter(asText(answer)) ?? asText(answer));
    if (event === 'message_end') {
      end.isComplete = true;
      end.conversationId = asText(conversation_id) || end.conversationId;
    }
  }

  let unfinished = '';
  while (!end.isComplete) {
    const chunk = await (readLimitMs ? within(readLimitMs, reader.read(), timeOut) : reader.read());
    if (chunk.done) break;
    const blocks = (unfinished + decoder.decode(chunk.value, { stream: true })).split('\n\n');
    unfinished = blocks.pop() ?? '';
    for (const event of blocks.flatMap(eventsOf)) handle(event);
  }
  show(thinkFilter?.flush());
  return end;
}
