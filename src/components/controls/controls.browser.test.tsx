import { touch } from '@testing/pointer';
import { mount } from '@testing/renderHook';
import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { chooseByArrowKeys } from '@/lib/dom/arrowKeys';
import { GrowingTextArea } from './GrowingTextArea';
import { Menu } from './Menu/Menu';
import { Slider } from './Slider/Slider';

test.each([
  ['upwards', 160],
  ['downwards without room', 0],
])("a card's menu opens %s", (_, above) => {
  const items = ['Publish', 'Rename', 'Delete'].map((label) => ({ id: label, label }));
  const { container } = mount(
    <div style={{ height: 300, overflow: 'auto' }}>
      <div style={{ height: above }} />
      <Menu label="More" placement="beside" items={items}>
        …
      </Menu>
    </div>,
  );
  act(() => container.querySelector('button')!.click());
  const edge = container.firstElementChild!.getBoundingClientRect().top;
  const menu = container.querySelector('[role="menu"]')!.getBoundingClientRect();
  expect(menu.top).toBeGreaterThanOrEqual(edge);
  expect(menu.top < container.querySelector('button')!.getBoundingClientRect().top).toBe(above > 0);
});

test('the arrow keys lead through an open menu, and its button gets the focus back', async () => {
  onTestFinished(chooseByArrowKeys());
  const onSelect = vi.fn();
  const items = ['Publish', 'Rename', 'Delete'].map((id) => ({
    id,
    label: id,
    onSelect: () => onSelect(id),
  }));
  const { container } = mount(
    <Menu label="More" placement="beside" items={items}>
      …
    </Menu>,
  );
  container.querySelector('button')!.focus();
  await userEvent.keyboard('{Enter}{ArrowUp}{ArrowDown}{ArrowDown}{Enter}');
  expect(onSelect.mock.calls).toEqual([['Rename']]);
  expect(document.activeElement).toBe(container.querySelector('button'));
});

test.each([
  ['a vertical swipe', 2, 20, []],
  ['a tap', 0, 0, []],
  ['a sideways drag', 30, 4, [0.3]],
  ['a drag beyond the end', 500, 0, [1]],
])('%s on a slider', (_, dx, dy, values) => {
  const onChange = vi.fn();
  const { container } = mount(
    <Slider label="Fade" value={0} min={0} max={1} step={0.1} onChange={onChange} />,
  );
  const track = container.querySelector<HTMLElement>('.touch-slider')!;
  track.style.width = '100px';
  const { left } = track.getBoundingClientRect();
  act(() => {
    touch(track, 'down', left);
    touch(track, 'move', left + dx, dy);
    touch(track, 'up', left + dx, dy);
  });
  expect(onChange.mock.calls.flat()).toEqual(values);
});

test('a text area grows with its lines up to its limit, and shrinks again', () => {
  const style = { boxSizing: 'border-box', padding: 0, border: '1px solid', lineHeight: '20px' } as const;
  const { container, render } = mount(null);
  const heights = [3, 9, 1].map((lines) => {
    render(<GrowingTextArea readOnly value={'\n'.repeat(lines - 1)} maxHeightPx={100} style={style} />);
    return container.querySelector('textarea')!.offsetHeight;
  });
  expect(heights).toEqual([62, 100, 22]);
});
