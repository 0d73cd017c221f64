/*
 * Mounts showcases in a real page and drives them with dispatched events and a faked clock, then
 * checks the elements they leave and the calls to `onOpen`. `mount` returns the handles that a
 * test needs. Renders, events and clock steps go through `settle`, and the tests await them in
 * turn so that the next check sees their result.
 */
import { settle } from '@testing/react';
import type { ComponentType } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import BaziShowcase from './bazi/BaziShowcase';
import DesktopPetShowcase from './desktopPet/DesktopPetShowcase';
import MusicShowcase from './music/MusicShowcase';
import MvStoryboardShowcase from './mvStoryboard/MvStoryboardShowcase';
import PersonalityShowcase from './personality/PersonalityShowcase';
import type { ShowcaseProps } from './showcaseProps';
import SimulatorShowcase from './simulator/SimulatorShowcase';

async function mount(Showcase: ComponentType<ShowcaseProps>) {
  // With these faked, `pass` moves timeouts and `performance.now()` together, so limits can be
  // tested to the millisecond. Animation frames stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  const area = document.body.appendChild(document.createElement('div'));
  area.style.cssText = 'position: relative; width: 300px; height: 200px';
  const root = createRoot(area);
  const props = { moduleRef: { current: area }, onOpen: vi.fn() };
  const setActive = (active: boolean) => settle(() => root.render(<Showcase {...props} active={active} />));
  // Unmounting comes before the return of the real timers, so that cleanups clear their timeouts
  // on the fake clock that issued them.
  onTestFinished(() => {
    root.unmount();
    area.remove();
    vi.useRealTimers();
  });
  await setActive(true);

  const target = area.querySelector<HTMLElement>('.dv2-touch, .dpmod-stage')!;
  const { x, y, width, height } = target.getBoundingClientRect();
  const send = (event: Event) => settle(() => void target.dispatchEvent(event));
  return {
    target,
    setActive,
    send,
    onOpen: props.onOpen,
    remove: () => settle(() => root.render(null)),
    pointer: (type: string, dx = 0, dy = 0) =>
      send(
        new PointerEvent(`pointer${type}`, {
          bubbles: true,
          pointerType: 'mouse',
          clientX: x + width / 2 + dx,
          clientY: y + height / 2 + dy,
        }),
      ),
  };
}

const pass = (ms: number) => settle(() => void vi.advanceTimersByTime(ms));
const count = (selector: string) => document.querySelectorAll(selector).length;

test.each([
  ['simulator', SimulatorShowcase],
  ['bazi', BaziShowcase],
  ['music', MusicShowcase],
])('the %s overlay is removed when the full-screen player or another page opens', async (_, Showcase) => {
  const { pointer, setActive, remove } = await mount(Showcase);
  const counts = [];
  // The third count is 1 without a new press: the simulator, for one, keeps its fanned state while
  // inactive and then shows the overlay again.
  for (const step of [() => pointer('down'), () => setActive(false), () => setActive(true), remove]) {
    await step();
    counts.push(count('.dv2-layer-screen'));
  }
  expect(counts).toEqual([1, 0, 1, 0]);
});

test('a held letter shatters, ignores presses meanwhile and re-forms', async () => {
  const { pointer, target } = await mount(PersonalityShowcase);
  await pointer('down');
  // 280 ms is the shortest hold that shatters, at strength 0. The second press comes while the
  // shards are out and must not start another charge.
  await pass(280);
  await pointer('up');
  await pointer('down');
  expect([count('.dv2-m2-shard'), target.matches('.shattering')]).toEqual([16, true]);

  // This takes the clock exactly to the last timer of the shatter, counted from the release.
  await pass(4650);
  await pointer('down');
  expect([count('.dv2-m2-shard'), target.matches('.charging')]).toEqual([0, true]);
});

test('two clicks open the MV module once, and clicks after the showcase has paused do nothing', async () => {
  const { target, onOpen, setActive } = await mount(MvStoryboardShowcase);
  for (const waitMs of [300, 220]) {
    await settle(() => target.click());
    await pass(waitMs);
  }
  expect(onOpen).toHaveBeenCalledOnce();

  // The pause comes before any time has passed since this click, so an opening that the click put
  // off has to be dropped.
  await settle(() => target.click());
  await setActive(false);
  await pass(1000);
  expect(onOpen).toHaveBeenCalledOnce();
});

test('the pet demo is scrubbed by keys and sideways drags, and resumes by itself', async () => {
  const { target, send, pointer } = await mount(DesktopPetShowcase);
  const shown = () => `${target.ariaValueNow} ${target.ariaValueText}`;

  // The first move is mostly vertical, so the sideways one after it must not scrub: the value
  // stays at 42.
  await pointer('down');
  await pointer('move', 5, 20);
  await pointer('move', 90, 20);
  expect(shown()).toBe('42 自动演示');

  await send(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }));
  expect(shown()).toBe('52 thinking');

  await pointer('down');
  await pointer('move', 280);
  // The time spent holding does not count: the demo takes over 2400 ms after the release, not
  // after the last move.
  await pass(5000);
  await pointer('up', 280);
  await pass(2399);
  expect(shown()).toBe('100 music');
  await pass(1);
  expect(shown()).toBe('42 自动演示');
});
