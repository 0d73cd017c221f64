import { rendered } from '@testing/frames';
import { mount } from '@testing/renderHook';
import { expect, test, vi } from 'vitest';
import { useCanvas } from './useCanvas';

const drawn = vi.fn();

function Scene({ animate = true, width = 100, top = 0 }) {
  const { ref } = useCanvas({
    animate,
    maxPixelRatio: 0.5,
    palette: { ink: ['--ink', 'black'] },
    draw: ({ width, palette }) => drawn({ width, ink: palette.ink }),
  });
  return <canvas ref={ref} style={{ position: 'fixed', top, width, height: 50 }} />;
}

test('a still canvas is repainted for its size and for the theme', async () => {
  const { container, render } = mount(<Scene animate={false} />);
  expect(drawn).toHaveBeenLastCalledWith({ width: 100, ink: 'black' });
  render(<Scene animate={false} width={200} />);
  await expect.poll(() => container.querySelector('canvas')!.width).toBe(100);
  container.style.setProperty('--ink', 'gold');
  document.documentElement.classList.add('theme-light');
  await vi.waitFor(() => expect(drawn).toHaveBeenLastCalledWith({ width: 200, ink: 'gold' }));
});

test('the animation pauses off screen and ends when its component unmounts', async () => {
  const isAnimating = async () => {
    drawn.mockClear();
    await rendered();
    return drawn.mock.calls.length > 0;
  };
  const { render } = mount(<Scene />);
  await expect.poll(isAnimating).toBe(true);
  render(<Scene top={-500} />);
  await expect.poll(isAnimating).toBe(false);
  render(<Scene />);
  await expect.poll(isAnimating).toBe(true);
  render(null);
  expect(await isAnimating()).toBe(false);
});
