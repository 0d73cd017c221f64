import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { useOptimisticSet } from './useOptimisticSet';

let marks: ReturnType<typeof useOptimisticSet>;

function Page() {
  marks = useOptimisticSet();
  return null;
}

test('a tap shows at once, is kept when an older list arrives, and is undone when it is refused', async () => {
  const root = createRoot(document.createElement('div'));
  root.render(<Page />);
  await vi.waitFor(() => expect(marks).toBeDefined());
  const shows = (...ids: string[]) => vi.waitFor(() => expect([...marks.marked]).toEqual(ids));

  const onFailure = vi.fn();
  const save = vi.fn();
  let refuse!: (error: Error) => void;
  save.mockReturnValue(new Promise((_, reject) => (refuse = reject)));
  const tap = marks.toggle('a', save, onFailure);
  await marks.toggle('a', save, onFailure);
  expect(save.mock.calls).toEqual([[true]]);
  marks.replace(['b']);
  await shows('b', 'a');
  refuse(new Error('refused'));
  await tap;
  await shows('b');
  expect(onFailure).toHaveBeenCalledOnce();

  // The state that the server returns wins.
  await marks.toggle('b', async () => true, onFailure);
  await shows('b');

  const atRequest = marks.marked;
  await marks.toggle('b', async () => false, onFailure);
  await marks.toggle('c', async () => true, onFailure);
  marks.replace(['b', 'd'], atRequest);
  await shows('d', 'c');
  root.unmount();
});
