import { mount } from '@testing/renderHook';
import { act, useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { CodeInput } from './CodeInput';
import { codeOf, emptyBoxes } from './codeBoxes';

function Code() {
  const [boxes, setBoxes] = useState(emptyBoxes);
  return (
    <>
      <CodeInput boxes={boxes} round={1} labelledBy="" onChange={setBoxes} />
      <output>{codeOf(boxes)}</output>
    </>
  );
}

test('a code is typed over a wrong one, whichever digits they share', async () => {
  mount(<Code />);
  for (const code of ['123456', '123756']) {
    await act(async () => {
      await userEvent.click(page.getByLabelText('1 / 6'));
      await userEvent.keyboard(code);
    });
    expect(page.getByRole('status').element().textContent).toBe(code);
  }
});
