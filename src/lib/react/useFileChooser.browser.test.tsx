import { mount } from '@testing/renderHook';
import { act } from 'react';
import { expect, test } from 'vitest';
import { useFileChooser } from './useFileChooser';

test.each([
  ['photo.jpg', 'image/jpeg', true],
  ['photo.heic', 'image/heic', true],
  ['photo', '', true],
  ['photo.jpg', 'application/octet-stream', true],
  ['letter.pdf', 'application/pdf', false],
  ['film.mp4', 'video/mp4', false],
])('a chooser of images gets %s of the type "%s": %s', (name, type, isAccepted) => {
  const log: string[] = [];
  function Chooser() {
    const { inputProps } = useFileChooser({
      accept: 'image/*',
      onChoose: ([file]) => log.push(file.name),
      onRefuse: () => log.push('refused'),
    });
    return <input {...inputProps} />;
  }
  const { container } = mount(<Chooser />);
  const input = container.querySelector('input')!;
  const files = new DataTransfer();
  files.items.add(new File(['x'], name, { type }));
  act(() => {
    input.files = files.files;
    input.dispatchEvent(new Event('change', { bubbles: true }));
  });
  expect(log).toEqual([isAccepted ? name : 'refused']);
});
