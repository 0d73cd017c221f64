import { rendered } from '@testing/frames';
import { signInAsNewAccount, world } from '@testing/world';
import { useState } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { bffFetch } from '@/services/api/bffFetch';
import { addSongsToPlaylist, createPlaylist } from '@/services/music/playlists';
import { AudioSourcePicker, type AudioSourcePickerProps } from './AudioSourcePicker';
import type { AudioSource } from './source';

const labels = {
  upload: 'upload',
  uploading: 'uploading',
  library: 'library',
  formatHint: 'mp3, wav',
  currentSource: 'no song yet',
  modalTitle: 'my songs',
  close: 'close',
  empty: 'nothing saved',
  loading: 'loading',
  uploadFailed: 'upload failed',
  libraryFailed: 'library failed',
  compatible: 'compatible',
  incompatible: 'incompatible',
};

const sources: (AudioSource | null)[] = [];
const onError = vi.fn();
let root: Root;

function Tool(props: Partial<AudioSourcePickerProps>) {
  const [source, setSource] = useState<AudioSource | null>(null);
  const onChange = (next: AudioSource | null) => {
    sources.push(next);
    setSource(next);
  };
  return (
    <AudioSourcePicker value={source} onChange={onChange} onError={onError} labels={labels} {...props} />
  );
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
const library = page.getByRole('dialog', { name: 'my songs' });
const listCalls = async () =>
  (await world.calls()).filter(({ path }) => path.startsWith('/api/role/music/list')).map(({ path }) => path);

/** Adds songs of the public library to the account's own songs. */
async function saveSongs(count: number): Promise<{ id: string; title: string }[]> {
  const { data } = await (await bffFetch(`/api/music-library/list?page_size=${count}`)).json();
  const { id } = await createPlaylist({ name: 'mix' });
  await addSongsToPlaylist(
    id,
    data.map((song: { id: string }) => song.id),
  );
  return data;
}

beforeAll(async () => {
  await signInAsNewAccount();
});
beforeEach(() => {
  sources.length = 0;
  onError.mockClear();
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(async () => {
  root.unmount();
  document.body.replaceChildren();
  await world.clearFaults();
  await world.forgetCalls();
});

test('a file is uploaded and becomes the source, and the same file can be uploaded again', async () => {
  root.render(
    <Tool uploadPolicy="mureka_audio" validateFile={({ size }) => (size > 384 ? 'too large' : '')} />,
  );
  const chooser = page.getByLabelText('upload', { exact: true }).last();
  // One silent frame.
  const sound = new Uint8Array(384);
  sound.set([0xff, 0xfb, 0x94]);
  const file = new File([sound], 'My.first take.mp3', { type: 'audio/mpeg' });
  for (const times of [1, 2]) {
    await userEvent.upload(chooser, file);
    await vi.waitFor(() => expect(sources).toHaveLength(times));
  }
  expect(sources[0]).toEqual({
    url: expect.stringMatching(/^http.+\.mp3$/),
    title: 'My.first take',
    vaultItemId: '',
    murekaSongId: '',
  });
  expect(new Uint8Array(await (await fetch(sources[0]!.url)).arrayBuffer())).toEqual(sound);
  await expect.element(page.getByText('My.first take')).toBeVisible();

  onError.mockClear();
  await userEvent.upload(chooser, new File([sound, sound], 'b.mp3', { type: 'audio/mpeg' }));
  await vi.waitFor(() => expect(onError.mock.calls).toEqual([['too large']]));
  await world.addFault({ path: '/api/audio-lab/upload', status: 500, body: { detail: 'disk full' } });
  await userEvent.upload(chooser, file);
  await vi.waitFor(() => expect(onError).toHaveBeenLastCalledWith('upload failed'));
  expect(sources).toHaveLength(2);

  await button('close').click();
  expect(sources.at(-1)).toBeNull();
  await expect.element(page.getByText('no song yet')).toBeVisible();
});

test('a saved song can be chosen from the library, which loads further pages by itself', async () => {
  const songs = await saveSongs(30);
  root.render(
    <Tool candidateListStyle="vault" isItemSelectable={({ title }) => title !== songs[1]!.title} />,
  );
  await button('library').click();
  const song = (title: string) => library.getByRole('button', { name: title, exact: true });
  const shown = () => library.getByRole('button').elements().slice(1);
  await vi.waitFor(() => expect(shown()).toHaveLength(24));
  shown().at(-1)!.scrollIntoView();
  await vi.waitFor(() => expect(shown()).toHaveLength(30));

  await expect.element(song(songs[1]!.title)).toBeDisabled();
  await song(songs[0]!.title).click();
  await expect.element(library).not.toBeInTheDocument();
  expect(sources).toEqual([
    expect.objectContaining({
      title: songs[0]!.title,
      url: expect.stringMatching(/^http/),
      murekaSongId: '',
    }),
  ]);
  expect(sources[0]!.vaultItemId).not.toBe('');
});

test('a song chosen during an upload stays chosen', async () => {
  await signInAsNewAccount();
  const [song] = await saveSongs(1);
  await world.addFault({ path: '/api/audio-lab/upload', held: true });
  root.render(<Tool />);
  await userEvent.upload(page.getByLabelText('upload', { exact: true }).last(), new File(['a'], 'late.mp3'));
  await expect.element(button('uploading')).toBeDisabled();
  await button('library').click();
  await library.getByRole('button', { name: song!.title }).click();
  await expect.element(button('upload')).toBeEnabled();
  await world.letGo();
  await rendered();
  expect(sources.map((source) => source?.title)).toEqual([song!.title]);
  expect(onError).not.toHaveBeenCalledWith('upload failed');
});

test("a library that can't be loaded shows one message, and is loaded again when reopened", async () => {
  await world.addFault({ path: '/api/role/music/list', status: 503 });
  root.render(<Tool candidateListStyle="vault" />);
  await button('library').click();
  await expect.element(library.getByRole('alert')).toHaveTextContent('library failed');
  expect(onError.mock.calls).toEqual([[''], ['library failed']]);
  await rendered();
  expect(await listCalls()).toEqual(['/api/role/music/list?page=1&page_size=24']);

  await world.clearFaults();
  await userEvent.keyboard('{Escape}');
  await expect.element(library).not.toBeInTheDocument();
  await button('library').click();
  await expect.element(library.getByRole('alert')).not.toBeInTheDocument();
  await vi.waitFor(async () => expect(await listCalls()).toHaveLength(2));
});

test('closing the library while it loads returns the focus to its button', async () => {
  await world.addFault({ path: '/api/role/music/list', held: true });
  root.render(<Tool />);
  await button('library').click();
  await expect.element(library.getByRole('status')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(button('library')).toHaveFocus();
  await world.letGo();
});
