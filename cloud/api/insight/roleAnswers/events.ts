/**
 * Turns an answer into a stream of server-sent events, cut up the way a network might. toEvents
 * splits the text into small messages, or plays a failure that a marker such as #break asks for,
 * and toChunks encodes the events as bytes.
 */
const LONG_ANSWER_LENGTH = 5000;
/** Odd sizes, so that the cuts fall inside tags, events and multi-byte characters. */
const PIECE_LENGTH = 5;
const CHUNK_BYTES = 71;
const MAX_CHUNKS = 240;
const UNSAFE_MARKUP =
  '<script>window.injected = true</script><img src="data:," onerror="window.injected = true">\n\n[link](javascript:window.injected=true)\n\n';

/**
 * The s flag keeps line breaks in the pieces, and the u flag keeps surrogate pairs whole. Empty
 * text gives no messages.
 */
const messages = (answer: string): object[] =>
  (answer.match(new RegExp(`.{1,${PIECE_LENGTH}}`, 'gsu')) ?? []).map((piece) => ({
    event: 'message',
    answer: piece,
  }));

/** The events of an answer, or of the failure that a marker in the question asks for. */
export function toEvents(query: string, reasoning: string, text: string, conversationId: string): object[] {
  const end = { event: 'message_end', conversation_id: conversationId };
  const error = { event: 'error', message: '模型服务暂时不可用' };
  const say = (answer: string) => messages(reasoning + answer);
  const firstParagraph = text.split('\n\n')[0]!;

  switch (/#[a-z]+/.exec(query)?.[0]) {
    case '#fail':
      return [error];
    case '#break':
      return [...say(firstParagraph), error];
    case '#stall':
    case '#unfinished':
      // Neither an end nor an error follows.
      return say(firstParagraph);
    case '#empty':
      return [...say(''), end];
    case '#long':
      return [...say(text.padEnd(LONG_ANSWER_LENGTH, `\n\n${text}`)), end];
    case '#unsafe':
      return [...say(UNSAFE_MARKUP + text), end];
    default:
      return [...say(text), end];
  }
}

export function* toChunks(events: object[]): Generator<Uint8Array> {
  const bytes = new TextEncoder().encode(
    events.map((event) => `data: ${JSON.stringify(event)}\n\n`).join(''),
  );
  // Up to 240 × 71 = 17,040 bytes the chunks have 71 bytes; beyond that they grow, so 48,000 bytes
  // make 240 chunks of 200.
  const size = Math.max(CHUNK_BYTES, Math.ceil(bytes.length / MAX_CHUNKS));
  for (let start = 0; start < bytes.length; start += size) yield bytes.subarray(start, start + size);
}
