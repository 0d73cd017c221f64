import { fillStorage } from '@testing/fullStorage';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { asText } from '../values';
import { ChangedElsewhereError, recordSaver } from './recordSaver';
import { disposeUserStores } from './userStore';

const KEY = 'draft:me';
const editedAt = expect.stringMatching(/^1970-01-01T/);

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  localStorage.clear();
});
afterEach(() => {
  disposeUserStores();
  vi.useRealTimers();
});

/** A server that works unless it `losesAnswers` or is `down`. */
function newServer(text: string) {
  const server = { text, saves: 0, state: 'up' as 'up' | 'down' | 'losesAnswers', writeElsewhere };
  function writeElsewhere(newText: string) {
    server.text = newText;
    server.saves += 1;
  }
  async function save(content: { text: string }, revision?: string) {
    if (server.state === 'down') throw new Error('offline');
    if (revision !== `${server.saves}`) throw new Error('outdated');
    writeElsewhere(content.text);
    if (server.state === 'losesAnswers') throw new Error('lost');
    return `${server.saves}`;
  }
  const stored = () => ({ content: { text: server.text }, revision: `${server.saves}` });
  const open = () => {
    const saver = recordSaver(KEY, {
      delayMs: 700,
      parse: (json) => ({ text: asText((json as { text?: unknown }).text) }),
      save,
      isOutdated: (error) => (error as Error).message === 'outdated',
      read: async () => stored(),
      onError: () => {},
    });
    return { saver, unsent: saver.restore(stored()) };
  };
  return { server, open };
}

const write = (saver: ReturnType<ReturnType<typeof newServer>['open']>['saver'], text: string) =>
  saver.schedule(() => ({ text }));

/** Simulates a reload: clears the page's memory, but not the device's storage. */
function reload() {
  window.dispatchEvent(new Event('pagehide'));
  disposeUserStores();
}

test.each([
  [
    'within a second, offline',
    'down',
    'old',
    { content: { text: 'mine' }, other: { text: 'old' }, editedAt, changedElsewhere: false },
  ],
  ['when only the answer was lost', 'losesAnswers', null, null],
  [
    'when it was changed elsewhere meanwhile',
    'down',
    'theirs',
    { content: { text: 'mine' }, other: { text: 'theirs' }, editedAt, changedElsewhere: true },
  ],
] as const)('a reload %s', async (_, state, textThen, expected) => {
  const { server, open } = newServer('old');
  const { saver, unsent } = open();
  expect(unsent).toBeNull();
  server.state = state;
  write(saver, 'mine');
  reload();
  await vi.advanceTimersByTimeAsync(0);
  server.state = 'up';
  if (textThen) server.writeElsewhere(textThen);
  const next = open();
  expect(next.unsent).toEqual(expected);

  if (next.unsent) write(next.saver, next.unsent.content.text);
  await vi.runAllTimersAsync();
  expect(server.text).toBe('mine');
  expect(open().unsent).toBeNull();
  expect(localStorage).toHaveLength(0);
});

test('unsent content is on the device even if the page is killed without an event', async () => {
  const { server, open } = newServer('old');
  server.state = 'down';
  write(open().saver, 'mine');
  await vi.advanceTimersByTimeAsync(2000);
  expect(localStorage.getItem(KEY)).toContain('mine');
});

test('the user is told when unsent content can’t be kept on the device', async () => {
  const { server, open } = newServer('old');
  server.state = 'down';
  const { saver } = open();
  const onTold = fillStorage();
  write(saver, 'mine');
  await vi.advanceTimersByTimeAsync(2000);
  expect(onTold).toHaveBeenCalledOnce();
});

test('an edit after an unanswered save builds on that save', async () => {
  const { server, open } = newServer('old');
  const { saver } = open();
  server.state = 'losesAnswers';
  write(saver, 'first');
  await saver.flush();
  server.state = 'down';
  write(saver, 'second');
  reload();
  await vi.advanceTimersByTimeAsync(0);
  expect([server.text, open().unsent]).toEqual([
    'first',
    { content: { text: 'second' }, other: { text: 'first' }, editedAt, changedElsewhere: false },
  ]);
});

test('a page that is left sends its last content, and the next visit replaces it', async () => {
  const { server, open } = newServer('old');
  server.state = 'down';
  const { saver } = open();
  const page = { text: 'typed' };
  saver.schedule(() => ({ ...page }));
  saver.leave();
  page.text = '';
  await vi.advanceTimersByTimeAsync(1000);
  const next = open();
  expect(next.unsent?.content).toEqual({ text: 'typed' });
  write(next.saver, 'typed more');
  server.state = 'up';
  await vi.runAllTimersAsync();
  expect(server.text).toBe('typed more');
});

test('the unsent copy keeps the time of the last edit, through repeated saves, reloads and an answered question', async () => {
  const HOUR_MS = 3_600_000;
  const { server, open } = newServer('old');
  const { saver } = open();
  server.state = 'down';
  await vi.advanceTimersByTimeAsync(HOUR_MS);
  write(saver, 'mine');
  for (const theirs of ['old', 'theirs']) {
    // Another change of the page, such as the result of a generation.
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    write(saver, 'mine');
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    reload();
    server.writeElsewhere(theirs);
    const next = open();
    expect(next.unsent).toMatchObject({ content: { text: 'mine' }, editedAt: '1970-01-01T01:00:00.000Z' });
    write(next.saver, 'mine');
  }
});

test('discarding ends the repeated saves', async () => {
  const { server, open } = newServer('old');
  server.state = 'down';
  const { saver } = open();
  write(saver, 'mine');
  await saver.flush();
  saver.discard();
  server.state = 'up';
  await vi.runAllTimersAsync();
  expect([server.text, open().unsent]).toEqual(['old', null]);
});

test('a save never replaces a change from elsewhere, even a very recent one', async () => {
  const { server, open } = newServer('old');
  const { saver } = open();
  const edit = async (text: string) => {
    write(saver, text);
    await saver.flush();
  };
  server.state = 'losesAnswers';
  await edit('mine');
  server.state = 'up';
  await edit('mine still');
  // Only the revision differs, which is no conflict.
  server.writeElsewhere('mine still');
  await edit('mine again');
  expect([server.text, saver.state().status]).toEqual(['mine again', 'saved']);

  server.writeElsewhere('theirs');
  await edit('mine too');
  expect(saver.state()).toMatchObject({ status: 'refused', error: expect.any(ChangedElsewhereError) });
  expect([server.text, open().unsent]).toEqual([
    'theirs',
    { content: { text: 'mine too' }, other: { text: 'theirs' }, editedAt, changedElsewhere: true },
  ]);
});

test('a save that is refused although it builds on the newest copy is not repeated for ever', async () => {
  const { server, open } = newServer('old');
  const { saver } = open();
  let refusals = 0;
  Object.defineProperty(server, 'state', {
    get() {
      refusals += 1;
      throw new Error('outdated');
    },
  });
  write(saver, 'mine');
  await saver.flush();
  expect([refusals, saver.state().error]).toEqual([1, new Error('outdated')]);
});

test('a save without edits by the user yields to changes from elsewhere', async () => {
  const { server, open } = newServer('old');
  const { saver } = open();
  server.writeElsewhere('theirs');
  write(saver, 'old');
  await saver.flush();
  expect([server.text, open().unsent]).toEqual(['theirs', null]);
});

test('held content is kept on the device when it was edited, and not when only the server’s results have changed', async () => {
  const server = { text: 'old', drawn: 0 };
  const saver = recordSaver('held:me', {
    delayMs: 700,
    parse: (json) => json as typeof server,
    editedPart: ({ text }) => text,
    save: async () => '1',
    isOutdated: () => false,
    read: async () => ({ content: server, revision: '1' }),
  });
  saver.restore({ content: server, revision: '1' });
  const writes = vi.spyOn(Storage.prototype, 'setItem');
  const page = { text: 'old', drawn: 0 };
  // As a poll does, faster than the device's copy is written.
  for (; page.drawn < 9; page.drawn += 1) {
    if (page.drawn === 4) page.text = 'typed';
    saver.hold(() => ({ ...page }));
    await vi.advanceTimersByTimeAsync(900);
  }
  expect(localStorage.getItem('held:me')).toContain('typed');
  expect(writes).toHaveBeenCalledOnce();
  writes.mockRestore();
});
