import { touch } from '@testing/pointer';
import { settle } from '@testing/react';
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { MemoryRouter } from 'react-router';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manageProfileWork } from '@/services/works/profileWorks';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import {
  inertMusicPlayer,
  type MusicPlayer,
  MusicPlayerContext,
  MusicPlayerControlsContext,
} from '@/state/playerControls';
import { isPlayerFullscreenOpen } from '@/state/playerFullscreen';
import type { Track } from '../model/track';
import { PlayerViews } from './PlayerViews';
import '@/app/styles/tokens.css';
import '@/app/styles/base.css';

const song = (id: string, fields: Partial<Track> = {}): Track => ({
  id,
  title: `Song ${id}`,
  audioUrl: '',
  moods: [],
  grooves: [],
  lyrics: '',
  ...fields,
});
const ownWork = song('own', {
  libraryId: crypto.randomUUID(),
  profileWorkId: 'work',
  ownerId: 'me',
  commentsEnabled: true,
});
const auth = { profile: { id: 'me' } } as AuthContextValue;

let root: Root;
let player: MusicPlayer;
let isShown: boolean;

const show = (changes: Partial<MusicPlayer> = {}) =>
  settle(() => {
    player = { ...player, ...changes };
    root.render(
      <MemoryRouter>
        <AuthContext value={auth}>
          <MusicPlayerControlsContext value={player}>
            <MusicPlayerContext value={player}>
              <PlayerViews isShown={isShown} />
            </MusicPlayerContext>
          </MusicPlayerControlsContext>
        </AuthContext>
      </MemoryRouter>,
    );
  });

const button = (name: string) => page.getByRole('button', { name, exact: true });
const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;

beforeAll(async () => {
  await signInAsNewAccount();
});
beforeEach(async () => {
  await world.clearFaults();
  await page.viewport(390, 844);
  root = createRoot(document.body.appendChild(document.createElement('main')));
  isShown = true;
  const commands = { togglePause: vi.fn(), setLiftOffset: vi.fn(), setViewMode: vi.fn(), restore: vi.fn() };
  player = { ...inertMusicPlayer, ...commands, viewMode: 'list' };
});
afterEach(() => {
  vi.useRealTimers();
  root.unmount();
  document.body.replaceChildren();
});

test('a long queue renders a window of rows, with the current one second from the top', async () => {
  const tracks = Array.from({ length: 500 }, (_, index) => song(String(index)));
  await show({ queues: [{ id: 'long', name: 'Long', tracks }], activeQueueId: 'long', queueIndex: 300 });
  const list = find('.gmp-list-scroll');
  const current = find('.gmp-list-rowwrap.current');
  expect(current.textContent).toBe('301Song 300');
  expect(current.getBoundingClientRect().top - list.getBoundingClientRect().top).toBeCloseTo(
    current.offsetHeight,
  );
  expect(list.querySelectorAll('li').length).toBeLessThan(40);

  list.scrollTop = list.scrollHeight;
  await expect.element(page.getByText('Song 499')).toBeInViewport();
});

test.each([
  { moved: 5, heldMs: 0, toggles: 1, lifts: [] },
  { moved: 7, heldMs: 0, toggles: 0, lifts: [[7]] },
  { moved: 2, heldMs: 280, toggles: 0, lifts: [] },
])(
  "a press on the bar's cover that moves $moved px after $heldMs ms",
  async ({ moved, heldMs, toggles, lifts }) => {
    await show({ viewMode: 'bar', track: song('a') });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const cover = find('.gmp-cover-btn');
    await settle(() => {
      touch(cover, 'down', 20, 800);
      vi.advanceTimersByTime(heldMs);
      touch(cover, 'move', 20, 800 - moved);
      touch(cover, 'up', 20, 800 - moved);
      cover.click();
    });
    expect(player.togglePause).toHaveBeenCalledTimes(toggles);
    expect(vi.mocked(player.setLiftOffset).mock.calls).toEqual(lifts);
  },
);

test.each([
  ['dot', '.gmp-dot-hit'],
  ['bar', '.gmp-bar'],
  ['list', '.gmp-panel'],
] as const)("the %s view rests above a page's bottom bar while there is one", async (viewMode, selector) => {
  await show({ viewMode, minimized: viewMode === 'dot' });
  const clearance = () => innerHeight - find(selector).getBoundingClientRect().bottom;
  const bar = document.body.appendChild(document.createElement('footer'));
  bar.toggleAttribute('data-bottom-bar');
  bar.style.cssText = 'position: fixed; inset: auto 0 0';
  const field = bar.appendChild(document.createElement('div'));
  for (const height of [60, 120]) {
    field.style.height = `${height}px`;
    await expect.poll(clearance).toBeGreaterThan(height);
  }
  bar.remove();
  await expect.poll(clearance).toBeLessThan(10);
  expect(player.setLiftOffset).not.toHaveBeenCalled();
});

test('a long press offers to remove a queue, but not the one that plays', async () => {
  const queues = ['Playing', 'Other'].map((name) => ({ id: name, name, tracks: [] }));
  await show({ queues, activeQueueId: 'Playing', removeQueue: vi.fn(async () => true) });
  async function hold(name: string) {
    const tab = button(name).element();
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    await settle(() => {
      touch(tab, 'down');
      vi.advanceTimersByTime(560);
      touch(tab, 'up');
    });
    vi.useRealTimers();
  }
  await hold('Playing');
  expect(page.getByRole('alertdialog').query()).toBeNull();
  await hold('Other');
  await button('移除').click();
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument();
  expect(player.removeQueue).toHaveBeenCalledExactlyOnceWith('Other');
});

test('a request for the lyrics waits until the player shows, and opens the full screen once', async () => {
  isShown = false;
  await show({ viewMode: 'dot', fullscreenLyricsRequest: 1 });
  expect(player.setViewMode).not.toHaveBeenCalled();
  isShown = true;
  await show();
  expect(player.setViewMode).toHaveBeenCalledWith('list');
  const isEscapeHeard = new Promise((resolve) => {
    const observer = new MutationObserver(() => {
      if (!find('.gmp-fullscreen')) return;
      observer.disconnect();
      resolve(
        !document.body.dispatchEvent(
          new KeyboardEvent('keydown', { key: 'Escape', cancelable: true, bubbles: true }),
        ),
      );
    });
    observer.observe(document.body, { childList: true });
  });
  await show({ viewMode: 'list' });
  expect(await isEscapeHeard).toBe(true);
  await expect.element(page.getByText('暂无歌词')).toBeVisible();
  await expect.poll(isPlayerFullscreenOpen).toBe(false);
  await show({ viewMode: 'bar' });
  expect(player.setViewMode).toHaveBeenCalledOnce();
  expect(document.body.style.overflow).toBe('');
});

test('a panel that is closed before it becomes the full screen stays closed', async () => {
  await show({ viewMode: 'bar', fullscreenLyricsRequest: 1 });
  await show({ viewMode: 'list' });
  await show({ viewMode: 'bar' });
  expect(player.setViewMode).toHaveBeenCalledOnce();
});

test('only an active line that overflows runs as a marquee', async () => {
  await show({
    track: song('a', { lyrics: `[00:01]short\n[00:10]${'long '.repeat(30)}` }),
    duration: 60,
    currentTime: 2,
  });
  await button('歌词').click();
  expect(find('.gmp-lyric-line.active').className).not.toContain('marquee');
  await show({ currentTime: 12 });
  expect(find('.active .gmp-lyric-text-inner').getAnimations()).toHaveLength(1);
});

test('a refused collection is reverted', async () => {
  const path = '/api/profile-works/interactions';
  await world.addFault({ method: 'POST', path, times: 1, status: 500 });
  await show({ track: ownWork });
  await button('收藏').click();
  await expect.element(button('收藏')).toBeEnabled();
  expect((await world.calls()).find((call) => call.method === 'POST' && call.path === path)?.json).toEqual({
    interaction_type: 'collect',
    target_type: 'music_library',
    target_id: ownWork.libraryId,
    enabled: true,
  });
});

test.each([
  ['comment', '留下你的评论…', '写到一半'],
  ['intro', '编辑作品介绍', '写到一半'],
])('a %s that is being written stays when the next song starts', async (_, opener, text) => {
  const next = song('next', {
    libraryId: crypto.randomUUID(),
    description: 'Next intro',
    commentsEnabled: true,
  });
  await show({ track: { ...ownWork, description: 'First intro' } });
  await button('进入全屏播放').first().click();
  await button('打开歌曲评论').click();
  await button(opener).click();
  await page.getByRole('textbox').fill(text);
  await show({ track: { ...next, commentsEnabled: undefined } });
  await show({ track: next });
  await expect.element(page.getByRole('textbox')).toHaveValue(text);
  await expect.element(page.getByText('Next intro')).not.toBeInTheDocument();

  if (opener === '编辑作品介绍') {
    await button('取消').click();
  } else {
    await expect.element(page.getByText('评论《Song own》')).toBeVisible();
    find('textarea').blur();
  }
  // The written comment is kept for its own song.
  await expect.element(page.getByText('Next intro')).toBeVisible();
  expect(page.getByText(text).query()).toBeNull();
});

test("the author's intro shows as it is stored, not as it was when the song came into its list", async () => {
  const path = `/api/profile-works/${ownWork.profileWorkId}`;
  const work = { id: ownWork.profileWorkId, description: 'Stored' };
  await world.addFault({ path, status: 200, body: { data: work } });
  await show({ track: { ...ownWork, description: 'Outdated' } });
  await button('进入全屏播放').first().click();
  await button('打开歌曲评论').click();
  await expect.element(page.getByText('Stored')).toBeVisible();
});

test("the author's intro keeps its draft through a failed save, and the saved text wins afterwards", async () => {
  const path = `/api/profile-works/${ownWork.profileWorkId}/description`;
  const savedWork = {
    id: ownWork.profileWorkId,
    description: 'Saved',
    metadata: { work_intro_edit_count: 3 },
  };
  await world.addFault({ path, times: 1, status: 400, body: { detail: '内容不合规' } });
  await world.addFault({ path, times: 1, status: 200, body: { data: savedWork } });
  await show({ track: ownWork });
  await button('进入全屏播放').first().click();
  await button('打开歌曲评论').click();
  await button('编辑作品介绍').click();
  // Half an emoji would be stored as another text than the typed one.
  await page.getByRole('textbox').fill(`${'x'.repeat(159)}🎵`);
  await button('保存').click();
  await expect.element(page.getByText('内容不合规')).toBeVisible();
  await expect.element(page.getByText('159/160')).toBeVisible();
  await button('保存').click();
  await expect.element(page.getByText('Saved')).toBeVisible();
  await expect.element(button('编辑作品介绍')).toHaveAttribute('title', '已修改 3 次');

  const managedWork = { ...savedWork, description: 'Managed' };
  await world.addFault({ path: '/api/profile-works/*/manage', status: 200, body: { data: managedWork } });
  await manageProfileWork(ownWork.profileWorkId!, { description: 'Managed' });
  await expect.element(page.getByText('Managed')).toBeVisible();

  await show({ track: song('without comments') });
  await expect.element(page.getByText('暂无歌词')).toBeVisible();
});
