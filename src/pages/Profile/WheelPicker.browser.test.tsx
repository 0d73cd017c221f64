/*
 * Checks that `WheelPicker` hands over its value before a click elsewhere is handled. The timers
 * are faked and never advanced, so the wheel can't settle by itself and the click must bring it
 * about.
 */
import { mount } from '@testing/renderHook';
import { act, useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { WheelPicker } from './WheelPicker';

function YearForm({ onSend }: { onSend: (year: number) => void }) {
  const [year, setYear] = useState(1995);
  return (
    <>
      <WheelPicker label="year" min={1940} max={2025} value={year} onChange={setYear} />
      <button type="button" onClick={() => onSend(year)} />
    </>
  );
}

test('a form that is sent while a wheel still turns gets the value that it shows', () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const send = vi.fn();
  const { container } = mount(<YearForm onSend={send} />);
  const wheel = container.querySelector('[role=spinbutton]')!;
  act(() => {
    // Five rows of 30 pixels upwards lead from 1995 to 1990.
    wheel.scrollTop -= 5 * 30;
    wheel.dispatchEvent(new Event('scroll'));
  });
  act(() => container.querySelector('button')!.click());
  expect(send).toHaveBeenCalledWith(1990);
});
