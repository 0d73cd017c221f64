import { solidImage, uploadMemo } from '@testing/memos';
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { getDiaryEntriesRaw, updateDiaryEntryText, upsertDiaryEntries } from '@/services/memo/diaryStore';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { insertImageCrop } from '@/services/vault/imageCrops';
import { saveVaultTextNote } from '@/services/vault/textNotes';
import { uploadVaultAudioAsset } from '@/services/vault/vaultAudio';
import { uploadVaultImageAsset } from '@/services/vault/vaultImages';
import { keptStates } from '@/state/keptState';
import { restoreVaultItem } from './restore';
import { VaultEntryViewer } from './VaultEntryViewer';
import '@/app/styles/tokens.css';
import '@/app/styles/dialogs.css';

/** The first stage has to load the 3D library and compile its shaders in software. */
const RENDERER_LOAD = { timeout: 30_000 };
const COVER = solidImage('teal', 20);
const TRIANGLE = [0, 20, 0].map((x, corner) => ({ x, y: corner < 2 ? 0 : 20 }));

let root: Root;
beforeEach(async () => {
  await world.clearFaults();
  await signInAsNewAccount();
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(() => {
  root.unmount();
  document.body.replaceChildren();
});

function open(entry: DiaryEntry) {
  const handlers = { onClose: vi.fn(), onDelete: vi.fn(), onEdit: vi.fn() };
  root.render(<VaultEntryViewer entry={entry} {...handlers} />);
  return handlers;
}
const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = page.getByRole('textbox');

async function uploadRecording() {
  const blob = await (await fetch(`${world.origin}/media/tunes/memo/1.wav`)).blob();
  return uploadVaultAudioAsset({ blob, mimeType: 'audio/mp4', durationMs: 1000 });
}

test('a memo is restored from its parts, or from its own copies if those are missing', async () => {
  const blob = await (await fetch(solidImage('gold', 40))).blob();
  const image = await uploadVaultImageAsset({ blob, width: 40, height: 40, mimeType: 'image/png' });
  const size = { imgWidth: 40, imgHeight: 40 };
  const crop = await insertImageCrop({
    imageAssetId: image.id,
    polygonPoints: TRIANGLE,
    bbox: null,
    ...size,
  });
  const copies = {
    cover_image: COVER,
    crop_snapshot: { points: TRIANGLE, bbox: null, imgW: 0, imgH: 0 },
    particle_params: { density: 60 },
    audio_url: '/old.webm',
  };
  const restoreWith = async (image_asset_id: string, image_crop_id: string, note: string, audio: string) => {
    const ids = { image_asset_id, image_crop_id, text_note_id: note, audio_asset_id: audio };
    return restoreVaultItem(await uploadMemo({ body: '副本', metadata: { ...copies, ...ids } }));
  };

  const whole = await restoreWith(
    image.id,
    crop.id,
    (await saveVaultTextNote('')).id,
    (await uploadRecording()).id,
  );
  expect([whole.image?.naturalWidth, whole.maskCanvas?.width]).toEqual([40, 40]);
  expect(whole).toMatchObject({ text: '', audioMime: 'audio/mp4', particleParams: { density: 60 } });

  const gone = crypto.randomUUID();
  const patched = await restoreWith(gone, gone, gone, gone);
  expect([patched.image?.naturalWidth, patched.maskCanvas?.width]).toEqual([20, 20]);
  expect(patched).toMatchObject({ text: '副本', audioUrl: '/old.webm' });

  await expect(restoreVaultItem(gone)).rejects.toThrow(`item_not_found: ${gone}`);
});

test('the cover shows until the cloud is restored, and opens over the whole screen', async () => {
  const id = await uploadMemo({
    metadata: { cover_image: COVER, particle_params_snapshot: { density: 10 } },
  });
  await world.addFault({ path: '/rest/v1/creative_vault_items', held: true });
  open({ id, title: '海', image: COVER, legacyDate: '那年夏天' });
  await expect.poll(() => document.querySelector('.memo-viewer-image img')).toBeTruthy();
  await world.letGo();
  await expect.poll(() => document.querySelector('.memo-viewer-image canvas'), RENDERER_LOAD).toBeTruthy();
  await button('海').click();
  await expect.element(page.getByRole('img', { name: '那年夏天' })).toBeVisible();
});

test('Escape steps out of the editors and keeps the draft; cancelling drops it; saving trims it', async () => {
  const { onClose, onEdit } = open({ id: 'a', text: '原文' });
  await button('编辑').click();
  await field.fill('  ');
  await expect.element(button('保存')).toBeDisabled();
  await button('取消').click();
  await button('编辑').click();
  await expect.element(field).toHaveValue('原文');

  await field.fill(' 草稿 ');
  await button('全屏编辑').click();
  await userEvent.keyboard('{Escape}');
  await expect.element(button('全屏编辑')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await button('编辑').click();
  await button('保存').click();
  expect(onEdit).toHaveBeenCalledExactlyOnceWith('a', '草稿');
  expect(onClose).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  expect(onClose).toHaveBeenCalledOnce();
});

test('an unfinished edit of an old app version replaces nothing that has arrived since', async () => {
  await upsertDiaryEntries([{ id: 'a', text: '周一。别处。' }]);
  keptStates('').setState({ 'memo:a': '周一。草稿。' });
  const { onEdit } = open({ id: 'a', text: '周一。别处。' });
  onEdit.mockImplementation(updateDiaryEntryText);
  await expect.element(field).toHaveValue('周一。草稿。');
  await button('保存').click();
  expect(getDiaryEntriesRaw()[0]?.text).toBe('周一。别处。草稿。');
});

test('deleting asks first', async () => {
  const { onClose, onDelete } = open({ id: 'a' });
  await button('删除').click();
  expect(onDelete).not.toHaveBeenCalled();
  await page.getByRole('alertdialog').getByRole('button', { name: '删除' }).click();
  expect(onDelete).toHaveBeenCalledExactlyOnceWith('a');
  expect(onClose).toHaveBeenCalledOnce();
});

test('a missing recording shows a message; one in the vault plays to its end', async () => {
  const entry: DiaryEntry = { id: crypto.randomUUID(), kind: 'voice', durationMs: 1000 };
  open(entry);
  await button('播放').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('音频加载失败');

  open({ ...entry, audioAssetId: (await uploadRecording()).id });
  await button('播放').click();
  await expect.element(page.getByText('0:01 / 0:01')).toBeVisible();
  await expect.element(button('播放')).toBeEnabled();
});
