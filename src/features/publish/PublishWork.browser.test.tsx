import { signInAsNewAccount } from '@testing/world';
import { createRoot } from 'react-dom/client';
import { MemoryRouter } from 'react-router';
import { expect, it, onTestFinished } from 'vitest';
import { page } from 'vitest/browser';
import { inertMusicPlayer, MusicPlayerControlsContext } from '@/state/playerControls';
import PublishWork from './PublishWork';

it.each([
  ['2 · 夜', { project_title: '夜' }, '夜'],
  ['2 · 夜', { project_title: '2 · 夜' }, '2 · 夜'],
  ['3 · 风', {}, '3 · 风'],
])(
  'lists an MV as "%s" and offers its title without the number of the export (%#)',
  async (title, details, offered) => {
    await signInAsNewAccount();
    const root = createRoot(document.body.appendChild(document.createElement('main')));
    onTestFinished(() => root.unmount());
    const metadata = {
      status: 'saved',
      video_url: '/v.webm',
      vault_category: 'mv_works',
      mv_asset_type: 'final_mv_video',
    };
    const item = { id: 'export', title, metadata: { ...metadata, ...details } };
    root.render(
      <MemoryRouter>
        <MusicPlayerControlsContext value={inertMusicPlayer}>
          <PublishWork mode="modal" initialType="mv" initialSourceId="export" initialItem={item} />
        </MusicPlayerControlsContext>
      </MemoryRouter>,
    );
    await expect.element(page.getByLabelText('作品标题')).toHaveValue(offered);
    await expect.element(page.getByRole('button', { name: title, exact: true })).toBeVisible();
  },
);
