import { simulatePhoneShell } from '@testing/phoneShell';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { Track } from '@/player/model/track';
import { inertMusicPlayer, MusicPlayerControlsContext } from '@/state/playerControls';
import type { VaultSongCardProps } from './VaultSongCard';

const shell = simulatePhoneShell({
  'VesaroFileSave.saveFromUrl': { gives: { saved: true, location: 'Music/VESARO' } },
});
const { VaultSongCard } = await import('./VaultSongCard');

const audioUrl = 'https://files.test/song.m4a';

function show(props: Partial<VaultSongCardProps>, track: Partial<Track> | null = null) {
  const player = {
    ...inertMusicPlayer,
    track: track as Track | null,
    play: vi.fn(async () => {}),
    togglePause: vi.fn(),
  };
  const container = document.body.appendChild(document.createElement('main'));
  // Leaves room for the menu, which opens upwards.
  container.style.paddingTop = '240px';
  const root = createRoot(container);
  const leave = () => root.render(null);
  onTestFinished(() => {
    root.unmount();
    container.remove();
  });
  root.render(
    <MusicPlayerControlsContext value={player}>
      <VaultSongCard id="song" title="夜/航" audioUrl={audioUrl} showSettings {...props} />
    </MusicPlayerControlsContext>,
  );
  return { ...player, leave };
}

const openMenu = () => page.getByRole('button', { name: '更多操作' }).click();
const editable = { onOpenPublish: () => {}, onRename: async () => {} };

test.each([
  [{ downloadAccess: 'hidden' }, '24h有效', ['保存入库', '删除']],
  [{ audioUrl: '' }, '24h有效', ['删除']],
  [{ isSaved: true }, '已入库', ['发布作品', '修改名称', '下载', '删除']],
  [{ isSaved: true, published: true }, '已发布', ['下载', '删除']],
  [{ isSaved: true, isFromLibrary: true }, '已收藏', ['下载', '删除']],
] as const)('a song with %j offers what fits its state', async (props, badge, entries) => {
  show({ ...editable, ...props });
  await expect.element(page.getByText(badge)).toBeVisible();
  await openMenu();
  await expect
    .poll(() =>
      page
        .getByRole('menuitem')
        .elements()
        .map((item) => item.textContent),
    )
    .toEqual(entries);
});

test.each([
  ['pauses the current song', 5, 0],
  ['restarts it when its AI mark has changed', 2, 1],
])('a tap on the cover %s', async (_name, aiSkipTailSeconds, starts) => {
  const { play, togglePause } = show({ aiSkipTailSeconds }, { id: 'song', aiSkipTailSeconds: 5 });
  await page.getByRole('button', { name: '播放' }).click();
  expect([play.mock.calls.length, togglePause.mock.calls.length]).toEqual([starts, 1 - starts]);
});

test('a refused name stays in the dialog with the reason', async () => {
  show({ isSaved: true, onRename: () => Promise.reject(new Error('名称不可用')) });
  await openMenu();
  await page.getByRole('menuitem', { name: '修改名称' }).click();
  await page.getByRole('textbox').fill('新名字');
  await page.getByRole('button', { name: '保存' }).click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('名称不可用');
  await expect.element(page.getByRole('textbox')).toHaveValue('新名字');
});

test("on the phone a download goes into the device's music", async () => {
  show({ isSaved: true });
  await openMenu();
  await page.getByRole('menuitem', { name: '下载' }).click();
  await expect
    .poll(() => shell.calls('VesaroFileSave.saveFromUrl'))
    .toEqual([{ url: audioUrl, fileName: '夜-航.m4a', mimeType: 'audio/mp4', collection: 'music' }]);
});

test('a failed download is told after the user has left, too', async () => {
  let fail = () => {};
  const gives = () => new Promise((_, reject) => (fail = () => reject(new Error('offline'))));
  shell.answer('VesaroFileSave.saveFromUrl', { gives });
  const { leave } = show({ isSaved: true });
  await openMenu();
  await page.getByRole('menuitem', { name: '下载' }).click();
  leave();
  await expect.element(page.getByRole('button', { name: '更多操作' })).not.toBeInTheDocument();
  fail();
  await expect.element(page.getByText('音乐下载失败，请稍后重试')).toBeVisible();
});
