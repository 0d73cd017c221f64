import { onTestFinished } from 'vitest';

/**
 * Lets the page's media elements behave as on an iPhone until the test ends. They have neither a frame nor a
 * working seek before `load()` or `play()`, and may play only within a tap, or after one has loaded or started
 * them. The returned function does something as a tap.
 */
export function imitateIPhoneMedia() {
  const { prototype } = HTMLMediaElement;
  const { load, play } = prototype;
  const currentTime = Object.getOwnPropertyDescriptor(prototype, 'currentTime')!;
  const loaded = new WeakSet<EventTarget>();
  const allowed = new WeakSet<EventTarget>();
  const test = new AbortController();
  let isTap = false;

  const touch = (element: HTMLMediaElement) => {
    loaded.add(element);
    if (isTap) allowed.add(element);
  };
  prototype.load = function () {
    touch(this);
    load.call(this);
  };
  prototype.play = async function () {
    if (!isTap && !allowed.has(this)) throw new DOMException('', 'NotAllowedError');
    touch(this);
    return play.call(this);
  };
  Object.defineProperty(prototype, 'currentTime', {
    ...currentTime,
    set(seconds: number) {
      if (loaded.has(this)) currentTime.set!.call(this, seconds);
    },
  });
  for (const type of ['loadeddata', 'canplay', 'seeked']) {
    const withhold = (event: Event) => {
      if (!loaded.has(event.target!)) event.stopPropagation();
    };
    document.addEventListener(type, withhold, { capture: true, signal: test.signal });
  }

  onTestFinished(() => {
    test.abort();
    Object.assign(prototype, { load, play });
    Object.defineProperty(prototype, 'currentTime', currentTime);
  });
  return (action: () => void): void => {
    isTap = true;
    action();
    isTap = false;
  };
}
