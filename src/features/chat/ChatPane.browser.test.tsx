/*
 * Checks with real layout how the chat pane scrolls, shortens long texts and avoids needless
 * renders. The scrolling tests mount a pane of fixed height, change its messages and measure the
 * distance to the end. The pane corrects its position in a ResizeObserver, so they wait for frames
 * or poll before they measure.
 */
import { rendered } from '@testing/frames';
import { mount } from '@testing/renderHook';
import { expect, it } from 'vitest';
import type { ChatMessage } from '@/services/social/directMessages';
import { ChatPane, ChatRow } from './ChatPane';
import { pendingMessage } from './messages';

const row = ({ body }: ChatMessage) => (
  <ChatRow tone="other" avatar={<i style={{ height: 100 }} />}>
    {body}
  </ChatRow>
);

const pane = (messages: ChatMessage[], heightPx = 300, renderMessage = row) => (
  <div style={{ display: 'flex', height: heightPx }}>
    <ChatPane
      messages={messages}
      minPauseMs={1}
      loadEarlier={undefined}
      history={{ loading: false, hasFailed: false, reload() {} }}
      loadingNotice=""
      emptyNotice=""
      renderMessage={renderMessage}
    />
  </div>
);

/**
 * All times are 0, so with a `minPauseMs` of 1 only the first row has a time divider.
 */
const echo = (id: number) => pendingMessage(String(id), 'thread', 'me', 'hello', new Date(0));
const stored = (id: number): ChatMessage => ({ ...echo(id), id: String(id) });

it('keeps its end in view, except while the user reads earlier messages', async () => {
  const messages = [1, 2, 3, 4, 5, 6, 7, 8].map(stored);
  const { container, render } = mount(pane(messages));
  const list = container.querySelector('[role=log]')!;
  const toEnd = () => Math.round(list.scrollHeight - list.clientHeight - list.scrollTop);
  await expect.poll(toEnd).toBe(0);

  render(pane([...messages, stored(9)]));
  await rendered();
  expect(toEnd()).toBe(0);
  // The keyboard opens.
  render(pane([...messages, stored(9)], 200));
  await rendered();
  expect(toEnd()).toBe(0);

  // The scroll event has to be handled before the next render, since it records the first visible
  // row that the observer then holds in place.
  list.scrollTop = 150;
  await rendered();
  render(pane([...messages, stored(9), stored(10)], 200));
  await rendered();
  expect(list.scrollTop).toBe(150);
  // Earlier messages are loaded above.
  render(pane([stored(0), ...messages, stored(9), stored(10)], 200));
  await rendered();
  // The kept row moves down by the height of the new one, whose avatar alone has 100 px: 150 + 100
  // = 250.
  expect(list.scrollTop).toBeGreaterThan(250);

  // A pending message drops the kept row, so the pane jumps to the end although the user was
  // reading further up.
  render(pane([...messages, stored(9), stored(10), echo(11)], 200));
  await rendered();
  expect(toEnd()).toBe(0);
});

it('lays out the start of a long message, and opens the rest below what was read', async () => {
  const body = 'aא'.repeat(5000);
  const { container } = mount(pane([stored(1), { ...stored(2), body }]));
  const list = container.querySelector('[role=log]')!;
  const more = () => container.querySelector<HTMLElement>('.long-text-more');
  await expect.poll(() => Math.round(list.scrollHeight - list.clientHeight - list.scrollTop)).toBe(0);
  expect(list.textContent!.length).toBeLessThan(3000);
  const { scrollTop, scrollHeight } = list;

  // At the end of the list no row is kept, and the observer would follow the growing text to its
  // new end. The click records the first visible row before that.
  more()!.click();
  await expect.poll(() => list.scrollHeight).toBeGreaterThan(scrollHeight * 2);
  await rendered();
  expect(list.scrollTop).toBe(scrollTop);
  expect(list.textContent).toContain(body);
  expect([more(), document.activeElement?.className]).toEqual([null, 'long-text']);
});

it('shows the start of a message that is all line breaks', async () => {
  // Only 1,906 characters, but 1,901 lines if the breaks are kept, so the height is what has to
  // stay small.
  const { container } = mount(pane([{ ...stored(1), body: `up${'\n'.repeat(1900)}down` }, stored(2)]));
  await expect.poll(() => container.querySelector('.long-text-more')).not.toBeNull();
  expect(container.querySelector('[role=log]')!.scrollHeight).toBeLessThan(3000);
});

it('renders only what is new, so that typing stays quick below thousands of messages', () => {
  const shownIds: string[] = [];
  const recorded = (message: ChatMessage) => {
    shownIds.push(message.id);
    return row(message);
  };
  const messages = [1, 2].map(stored);
  const { render } = mount(pane(messages, 300, recorded));
  // The first render shows every message; only the ids of the second one count. `recorded` is the
  // same function in both, or the memoized rows would all render again.
  shownIds.length = 0;
  render(pane([...messages, stored(3)], 300, recorded));
  expect(new Set(shownIds)).toEqual(new Set(['3']));
});
