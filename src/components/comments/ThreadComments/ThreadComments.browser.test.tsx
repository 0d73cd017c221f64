import { rendered } from '@testing/frames';
import { meetPerson } from '@testing/otherPerson';
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Overlay } from '@/components/overlays/Overlay';
import { clearCommentPageCache } from '@/services/social/commentPages';
import {
  ensureCommentThread,
  fetchThreadComments,
  postThreadComment,
} from '@/services/social/commentThreads';
import { type AccountProfile, AuthContext, type AuthContextValue } from '@/state/auth';
import type { TestAccount } from '../../../../cloud/controls/client';
import { splitReply } from '../CommentList/comments';
import { ThreadComments, type ThreadCommentsProps } from './ThreadComments';

let me: TestAccount;
let root: Root;
let threadKey: string;
const counts: number[] = [];

beforeEach(async () => {
  await world.clearFaults();
  me = await signInAsNewAccount({ displayName: 'Mona Li' });
  threadKey = crypto.randomUUID();
  counts.length = 0;
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(() => {
  vi.restoreAllMocks();
  root.unmount();
  document.body.replaceChildren();
});

function show(props: Partial<ThreadCommentsProps> = {}) {
  const profile = { id: me.profileId, display_name: me.displayName } as AccountProfile;
  root.render(
    <AuthContext value={{ profile } as AuthContextValue}>
      <ThreadComments
        threadType="song"
        threadKey={threadKey}
        title="Song"
        onCountChange={(count) => counts.push(count)}
        {...props}
      />
    </AuthContext>,
  );
}

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const comment = (text: string) => page.getByRole('article').filter({ hasText: text });

const watchRequests = () => vi.spyOn(window, 'fetch');

/** Waits until the page has handled the answers of all these requests. */
async function answered(requests: ReturnType<typeof watchRequests>): Promise<void> {
  await Promise.allSettled(requests.mock.results.map(({ value }) => value));
  await rendered();
}

async function write(text: string) {
  if (!page.getByRole('textbox').query()) await button(/^(留下你的评论|回复 @)/).click();
  await userEvent.fill(page.getByRole('textbox'), text);
  await button('发送').click();
}

test('the first comment creates the thread; a reply names the person it answers', async () => {
  show();
  await expect.element(page.getByText('暂无评论，来发第一条吧')).toBeVisible();
  await write('first!');
  await expect.element(comment('first!')).toHaveTextContent('Mona Li');
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument();

  await comment('first!').getByRole('button', { name: '回复' }).click();
  await write('and second');
  await expect.element(comment('and second')).toHaveTextContent(/@Mona Li\s*and second/);
  await expect.poll(() => counts).toEqual([0, 1, 2]);

  const stored = await (await meetPerson('Ada')).client
    .from('thread_comments')
    .select('body, comment_threads!inner(thread_key, title, metadata)')
    .eq('comment_threads.thread_key', threadKey)
    .order('created_at');
  const thread = { thread_key: threadKey, title: 'Song', metadata: { source: 'music_player' } };
  expect(stored.data).toEqual([
    { body: 'first!', comment_threads: thread },
    { body: '@Mona Li and second', comment_threads: thread },
  ]);
});

test('a new comment is shown on its page, even if others have written meanwhile', async () => {
  await ensureCommentThread('song', threadKey);
  const others = async (from: number, to: number) => {
    for (let number = from; number <= to; number++) {
      await postThreadComment('song', threadKey, me.profileId, `number ${number}.`);
    }
  };
  await others(1, 8);
  show();
  await expect.element(comment('number 8.')).toBeVisible();
  await others(9, 10);
  await write('number 11.');
  await expect.element(page.getByText('第 2 / 2 页')).toBeVisible();
  expect(page.getByRole('article').elements()).toHaveLength(1);

  await button('留下你的评论…').click();
  await userEvent.fill(page.getByRole('textbox'), 'a draft');
  await button('上一页').click();
  await expect.element(comment('number 1.')).toBeVisible();
  await button('a draft').click();
  await expect.element(page.getByRole('textbox')).toHaveValue('a draft');

  await comment('number 1.').getByRole('button', { name: '回复' }).click();
  await expect.element(page.getByRole('textbox', { name: /^回复 @/ })).toHaveFocus();
  (document.activeElement as HTMLElement).blur();
  await button('下一页').click();
  await expect.element(comment('number 11.')).toBeVisible();
  await button('a draft').click();
  await expect.element(page.getByRole('textbox', { name: '留下你的评论…' })).toBeVisible();
});

test('a stored comment is shown although the list cannot be read again', async () => {
  await ensureCommentThread('song', threadKey);
  await postThreadComment('song', threadKey, me.profileId, 'hello');
  show();
  await expect.element(comment('hello')).toBeVisible();
  await world.addFault({ method: 'GET', path: '/rest/v1/thread_comments*', status: 500 });
  await write('is it there?');
  await expect.element(comment('is it there?')).toBeVisible();
});

test('the field gets the focus within each tap that opens it, or iPhones keep the keyboard closed', async () => {
  await ensureCommentThread('song', threadKey);
  await postThreadComment('song', threadKey, me.profileId, 'hello');
  show();
  let focused: Element | null = null;
  const onTap = () => {
    focused = document.activeElement;
  };
  window.addEventListener('click', onTap);
  onTestFinished(() => window.removeEventListener('click', onTap));
  const reply = comment('hello').getByRole('button', { name: '回复' });
  // The second tap on "reply" moves the focus out of the open field.
  for (const opener of [button('留下你的评论…'), reply, reply]) {
    await opener.click();
    expect(focused).toBe(page.getByRole('textbox').element());
  }
  (document.activeElement as HTMLElement).blur();
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument();
  await reply.click();
  expect(focused).toBe(page.getByRole('textbox').element());
});

test('a comment that fails while something else is being typed leaves the focus there', async () => {
  show();
  await world.addFault({ path: '/api/comment-threads/ensure', times: 1, status: 403, held: true });
  await write('my long thought');
  const other = document.createElement('input');
  document.body.append(other);
  onTestFinished(() => other.remove());
  other.focus();
  await world.letGo();
  await expect.element(button('my long thought')).toBeVisible();
  expect(document.activeElement).toBe(other);
});

test('the text of a failed comment is restored, with the person that it answers', async () => {
  await ensureCommentThread('song', threadKey);
  await postThreadComment('song', threadKey, me.profileId, 'hello');
  show();
  await comment('hello').getByRole('button', { name: '回复' }).click();
  await world.addFault({
    path: '/api/comment-threads/ensure',
    times: 1,
    status: 403,
    body: { detail: '评论已关闭' },
  });
  await write('  my long thought ');
  await expect.element(page.getByRole('alert')).toHaveTextContent('评论已关闭');
  await expect.element(page.getByRole('textbox')).toHaveValue('  my long thought ');
  await expect.element(page.getByRole('textbox')).toHaveFocus();
  await button('发送').click();
  await expect.element(comment('my long thought')).toHaveTextContent('@Mona');
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();

  await world.addFault({ path: '/api/comment-threads/ensure', times: 1, status: 403, held: true });
  await write('another thought');
  root.render(null);
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument();
  await world.letGo();
  await expect.element(page.getByRole('status')).toHaveTextContent('评论发送失败');
});

test("a started reply outlives its page, and doesn't appear in another thread", async () => {
  await ensureCommentThread('song', threadKey);
  await postThreadComment('song', threadKey, me.profileId, 'hello');
  show();
  await comment('hello').getByRole('button', { name: '回复' }).click();
  await userEvent.fill(page.getByRole('textbox'), 'a thought');
  root.render(null);
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument();

  show({ threadKey: crypto.randomUUID() });
  await button('留下你的评论…').click();
  await expect.element(page.getByRole('textbox')).toHaveValue('');
  show();
  await button('a thought').click();
  await expect.element(page.getByRole('textbox', { name: /^回复 @Mona/ })).toHaveValue('a thought');
  await button('发送').click();
  await expect.element(comment('a thought')).toHaveTextContent('@Mona');
});

async function reopenWhileSending(text: string): Promise<void> {
  show();
  await world.addFault({ path: '/api/comment-threads/ensure', held: true });
  await write(text);
  await expect.element(page.getByRole('textbox')).toHaveValue('');
  root.render(null);
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument();
  show();
  await button(text).click();
}

test('the text of a comment is kept until the comment has arrived', async () => {
  await ensureCommentThread('song', threadKey);
  await reopenWhileSending('a thought');
  await expect.element(page.getByRole('textbox')).toHaveValue('a thought');
  await world.letGo();
  await expect.element(page.getByRole('textbox')).toHaveValue('');
  await expect.element(comment('a thought')).toBeVisible();
});

test('a comment that is sent again during the request is stored once', async () => {
  await reopenWhileSending('a thought');
  await button('发送').click();
  await expect.element(page.getByRole('textbox')).toHaveValue('');
  await world.letGo();
  await expect.element(comment('a thought')).toBeVisible();
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument();
  expect((await fetchThreadComments('song', threadKey)).comments).toHaveLength(1);
});

test('a page that fails shows one message, and not another at each return to the app', async () => {
  await ensureCommentThread('song', threadKey);
  for (let number = 1; number <= 11; number++) {
    await postThreadComment('song', threadKey, me.profileId, `number ${number}.`);
  }
  show();
  await expect.element(comment('number 1.')).toBeVisible();
  const reveal = vi.spyOn(Element.prototype, 'scrollIntoView');
  await world.addFault({ path: '/rest/v1/comment_threads*', status: 500 });
  const requests = watchRequests();
  const failed = async (loads: number, reveals: number) => {
    await vi.waitFor(() => expect(requests).toHaveBeenCalledTimes(loads));
    await answered(requests);
    await expect.element(page.getByRole('alert')).toBeVisible();
    await vi.waitFor(() => expect(reveal).toHaveBeenCalledTimes(reveals));
  };
  await button('下一页').click();
  await failed(1, 1);
  clearCommentPageCache('song', threadKey);
  window.dispatchEvent(new Event('online'));
  await failed(2, 1);
  await button('下一页').click();
  await failed(3, 2);
});

test('a refused like is reverted; a saved one is still there after reopening', async () => {
  await ensureCommentThread('song', threadKey);
  await postThreadComment('song', threadKey, me.profileId, 'hello');
  show();
  const like = (count: number) => page.getByRole('button', { name: `赞，${count}` });
  // The second request arrives, but its answer is lost.
  for (const failure of [{ status: 500 }, { cut: 'answer' }] as const) {
    await world.addFault({
      method: 'POST',
      path: '/rest/v1/thread_comment_likes',
      times: 1,
      held: true,
      ...failure,
    });
    await like(0).click();
    await expect.element(like(1)).toHaveAttribute('aria-pressed', 'true');
    await world.letGo();
    await expect.element(like(0)).toHaveAttribute('aria-pressed', 'false');
  }

  await like(0).click();
  await expect.element(like(1)).toHaveAttribute('aria-pressed', 'true');
  await vi.waitFor(async () => {
    const likes = (await world.calls()).filter((call) =>
      call.path.startsWith('/rest/v1/thread_comment_likes'),
    );
    expect(likes.at(-1)).toMatchObject({ method: 'POST', status: 409 });
  });
  root.render(null);
  await expect.element(like(1)).not.toBeInTheDocument();
  show();
  await expect.element(like(1)).toHaveAttribute('aria-pressed', 'true');
});

test("a like shows at once, and a late like status doesn't revert it", async () => {
  await ensureCommentThread('song', threadKey);
  await postThreadComment('song', threadKey, me.profileId, 'hello');
  await world.addFault({ method: 'GET', path: '/rest/v1/thread_comment_likes', held: true });
  const requests = watchRequests();
  show();
  await button('赞，0').click();
  await expect.element(button('赞，1')).toHaveAttribute('aria-pressed', 'true');
  await world.letGo();
  await answered(requests);
  await expect.element(button('赞，1')).toHaveAttribute('aria-pressed', 'true');
});

test('the late answer of an earlier thread is dropped', async () => {
  await ensureCommentThread('song', threadKey);
  await postThreadComment('song', threadKey, me.profileId, 'old thread');
  // The last of the requests that load a page.
  await world.addFault({ path: '/rest/v1/thread_comments*parent_id=in.*', held: true });
  const requests = watchRequests();
  show();
  await vi.waitFor(() => expect(String(requests.mock.lastCall?.[0])).toContain('parent_id=in.'));
  show({ threadKey: crypto.randomUUID() });
  await expect.element(page.getByText('暂无评论，来发第一条吧')).toBeVisible();
  await world.letGo();
  await answered(requests);
  expect(comment('old thread').query()).toBeNull();
  expect(counts.every((count) => count === 0)).toBe(true);
});

test('the open bar follows the keyboard and closes when it is left', async () => {
  show({ inputClassName: 'in-player' });
  await button('留下你的评论…').click();
  const bar = () => document.querySelector<HTMLElement>('.guardian-input--active');
  const viewport = window.visualViewport!;
  const height = vi.spyOn(viewport, 'height', 'get');
  const offsetTop = vi.spyOn(viewport, 'offsetTop', 'get');
  for (const [keyboard, moved, bottom] of [
    [300, 0, '302px'],
    // Safari moves the page up.
    [300, 200, '102px'],
    [60, 0, '0px'],
  ] as const) {
    height.mockReturnValue(window.innerHeight - keyboard);
    offsetTop.mockReturnValue(moved);
    viewport.dispatchEvent(new Event('resize'));
    await vi.waitFor(() => expect(bar()?.style.bottom).toBe(bottom));
  }
  await expect.element(page.getByRole('textbox')).toHaveFocus();
  expect(getComputedStyle(bar()!).zIndex).toBe('10070');
  await userEvent.fill(page.getByRole('textbox'), 'a draft');
  (document.activeElement as HTMLElement).blur();
  await expect.element(button('a draft')).toBeVisible();
  expect(bar()).toBeNull();
});

test('in a sheet the bar is above it, and Escape closes only the bar', async () => {
  const closeSheet = vi.fn();
  const profile = { id: me.profileId, display_name: me.displayName } as AccountProfile;
  root.render(
    <AuthContext value={{ profile } as AuthContextValue}>
      <Overlay className="confirm-overlay" onClose={closeSheet}>
        <ThreadComments threadType="song" threadKey={threadKey} />
      </Overlay>
    </AuthContext>,
  );
  await button('留下你的评论…').click();
  await expect.element(page.getByRole('textbox')).toHaveFocus();
  const bar = document.querySelector('.guardian-input--active')!;
  expect(Number(getComputedStyle(bar).zIndex)).toBeGreaterThan(10_000);
  await userEvent.keyboard('a draft{Escape}');
  await expect.element(button('a draft')).toHaveFocus();
  expect(closeSheet).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  expect(closeSheet).toHaveBeenCalledOnce();
});

test.each([
  ['@Theo Lane thanks', '@Theo Lane', 'thanks'],
  ['@Theo thanks', '@Theo', 'thanks'],
  ['@gone well, no', '@gone', 'well, no'],
  ['hi @Theo', null, 'hi @Theo'],
  [`@${'o'.repeat(200)}`, null, `@${'o'.repeat(200)}`],
])('the reply "%s" answers %s', (body, replyTo, text) => {
  const thread = ['Theo', 'Theo Lane', null].map((name) => ({
    author: name === null ? null : { display_name: name, avatar_url: null },
  }));
  expect(splitReply(body, thread)).toEqual({ replyTo, text });
});
