import { expect, it, onTestFinished, vi } from 'vitest';
import { type AnswerReading, readAnswer } from './readAnswer';
import { ThinkFilter } from './ThinkFilter';

const block = (event: object) => `data: ${JSON.stringify(event)}\n\n`;
const message = (answer: string) => block({ event: 'message', answer });
const END = block({ event: 'message_end', conversation_id: 'c1' });

function openStream(options: Partial<AnswerReading> = {}) {
  let server!: ReadableStreamDefaultController<Uint8Array>;
  const body = new ReadableStream<Uint8Array>({
    start(controller) {
      server = controller;
    },
  });
  const pieces: string[] = [];
  const end = readAnswer(body, { hidesReasoning: true, onText: (piece) => pieces.push(piece), ...options });
  const sendByteWise = (text: string) => {
    for (const byte of new TextEncoder().encode(text)) server.enqueue(Uint8Array.of(byte));
  };
  return { sendByteWise, close: () => server.close(), end, text: () => pieces.join('') };
}

it.each([
  ['a<think>x</think>b<think><think>y</think>c', 'abc'],
  ['1 < 2 <t</think><<think>x<</think>!', '1 < 2 <t</think><!'],
  ['shown<think>never closed</thi', 'shown'],
  ['ends in <thin', 'ends in <thin'],
])('filters %s wherever it is cut', (answer, shown) => {
  for (let first = 0; first <= answer.length; first++) {
    for (let second = first; second <= answer.length; second++) {
      const filter = new ThinkFilter();
      const pieces = [answer.slice(0, first), answer.slice(first, second), answer.slice(second)];
      expect(pieces.map((piece) => filter.filter(piece)).join('') + filter.flush()).toBe(shown);
    }
  }
});

it.each([
  ['cut characters', message('你好🌙<thi') + message('nk>x</think><') + END, '你好🌙<', true],
  ['foreign lines', `: ping\nevent: error\ndata: [DONE]\ndata: null\n\n${message('a')}${END}`, 'a', true],
  ['two events in a block', message('a').slice(0, -1) + message('b'), 'ab', false],
  ['an unclosed block', message('a') + END.trimEnd(), 'a', false],
  ['CRLF line ends', (message('a') + END).replaceAll('\n', '\r\n'), '', false],
])('reads a stream with %s', async (_, sent, shown, isComplete) => {
  const stream = openStream();
  stream.sendByteWise(sent);
  stream.close();
  expect(await stream.end).toEqual({ isComplete, conversationId: isComplete ? 'c1' : '' });
  expect(stream.text()).toBe(shown);
});

it('can leave the reasoning in, and ends without waiting for the stream to close', async () => {
  const stream = openStream({ hidesReasoning: false });
  stream.sendByteWise(message('<think>x</think>a') + END);
  await stream.end;
  expect(stream.text()).toBe('<think>x</think>a');
});

it('limits each pause, not the whole answer', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const stream = openStream({ readLimitMs: 30_000 });
  const failure = expect(stream.end).rejects.toThrow('Stream timeout');
  for (const piece of 'abc') {
    await vi.advanceTimersByTimeAsync(29_000);
    stream.sendByteWise(message(piece));
  }
  await vi.advanceTimersByTimeAsync(31_000);
  await failure;
  expect(stream.text()).toBe('abc');
});
