/*
 * Checks that the hook saves the position when its list unmounts, not only on scroll events.
 */
import { mount } from '@testing/renderHook';
import { expect, test } from 'vitest';
import { useScrollMemory } from './useScrollMemory';

const items = [...'abcdef'].map((id) => ({ id }));

function List() {
  const { list, save } = useScrollMemory('list', items);
  return (
    <div ref={list} onScroll={save} style={{ height: 200, overflow: 'auto' }}>
      {items.map(({ id }) => (
        <div key={id} data-card-id={id} style={{ height: 100 }} />
      ))}
    </div>
  );
}

test('a list that is left before its scroll event returns to where it was', () => {
  const { container, render } = mount(<List />);
  container.firstElementChild!.scrollTop = 250;
  // Runs in the same task as the scrolling, so no scroll event has been dispatched yet and only
  // the unmount can save 250.
  render(null);
  render(<List />);
  expect(container.firstElementChild!.scrollTop).toBe(250);
});
