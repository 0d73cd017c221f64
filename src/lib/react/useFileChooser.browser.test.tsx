import { mount } from '@testing/renderHook';
import { act } from 'react';
import { expect, test } from 'vitest';
import { useFileChooser } from './useFileChooser';

function ImageChooser({ tell }: { tell(answer: string): void }) {
  const { inputProps } = useFileChooser({
    accept: 'image/*',
    onChoose: ([file]) => tell(file.name),
    onRefuse: () => tell('refused'),
  });
  return <input {...inputProps} />;
}

test.each([
  ['photo.jpg', 'image/jpeg', true],
  ['photo.heic', 'image/heic', true],
  ['photo', '', true],
  ['photo.jpg', 'application/octet-stream', true],
  ['letter.pdf', 'application/pdf', false],
  ['film.mp4', 'video/mp4', false],
])('a chooser of images gets %s of the type "%s": %s', (name, type, isAccepted) => {
  const answers: string[] = [];
  const { container } = mount(<ImageChooser tell={(answer) => answers.push(answer)} />);
  const input = container.querySelector('input')!;
  const files = new DataTransfer();
  files.items.add(new File(['x'], name, { type }));
  act(() => {
    input.files = files.files;
    input.dispatchEvent(new Event('change', { bubbles: true }));
  });
  expect(answers).toEqual([isAccepted ? name : 'refused']);
});
