import { act, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { onTestFinished, vi } from 'vitest';

/** Renders synchronously, for tests that use React's `act`. Unmounts after the test. */
export function mount(content: ReactNode) {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const container = document.body.appendChild(document.createElement('main'));
  const root = createRoot(container);
  const render = (next: ReactNode) => act(() => root.render(next));
  onTestFinished(() => {
    act(() => root.unmount());
    container.remove();
    vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false);
  });
  render(content);
  return { container, render };
}

function HookHost({ run }: { run: () => void }) {
  run();
  return null;
}

/** Runs a hook in its own component; `result.current` is its latest return value. */
export function renderHook<Props, Result>(
  hook: (props: Props) => Result,
  initialProps: Props,
  wrap = (content: ReactNode): ReactNode => content,
) {
  const result = {} as { current: Result };
  const host = (props: Props) =>
    wrap(
      <HookHost
        run={() => {
          result.current = hook(props);
        }}
      />,
    );
  const { render } = mount(host(initialProps));
  return { result, rerender: (props: Props) => render(host(props)), unmount: () => render(null) };
}
