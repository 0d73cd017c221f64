/*
 * Checks songChangeRequest with requests numbered 1 to 3: once number 3 is announced, number 2
 * under the same key is dropped, while number 1 under another key still arrives.
 */
import { expect, it } from 'vitest';
import { onSongChange, songChangeRequest } from './songChanges';

it('drops the late answer to an older change, but not one to another song or field', () => {
  const heard: unknown[] = [];
  const stop = onSongChange(({ title, coverImage }) => heard.push(title ?? coverImage));
  const [cover, older, newer] = ['cover:a', 'title:a', 'title:a'].map(songChangeRequest);
  newer!({ id: 'a', title: 'new' });
  older!({ id: 'a', title: 'old' });
  cover!({ id: 'a', coverImage: 'cover' });
  stop();
  expect(heard).toEqual(['new', 'cover']);
});
