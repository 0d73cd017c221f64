import { renderHook } from '@testing/renderHook';
import { signInAsNewAccount, world } from '@testing/world';
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { useNewPlaylist } from './useNewPlaylist';
import type { VaultPlaylists } from './useVaultPlaylists';

const CREATE = '/api/role/playlist/create';

test('a refused playlist says so, and one that was cancelled meanwhile does not open', async () => {
  await signInAsNewAccount();
  const playlists = { reloadMyPlaylists: vi.fn(), setNaming: vi.fn(), setSheetId: vi.fn() };
  const { result } = renderHook(useNewPlaylist, playlists as unknown as VaultPlaylists);
  act(() => result.current.setName('夜路'));
  await world.addFault({ path: CREATE, status: 500, times: 1 });
  await act(() => result.current.createVaultPlaylist());
  expect(result.current.error).toBe('创建歌单失败，请重试');

  await world.addFault({ path: CREATE, held: true });
  let creation: Promise<void>;
  act(() => {
    creation = result.current.createVaultPlaylist();
  });
  act(() => result.current.close());
  await world.letGo();
  await act(() => creation);
  expect(playlists.reloadMyPlaylists).toHaveBeenCalledOnce();
  expect(playlists.setSheetId).not.toHaveBeenCalled();
});
