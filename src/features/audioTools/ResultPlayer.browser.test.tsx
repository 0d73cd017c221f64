import { mount } from '@testing/renderHook';
import { world } from '@testing/world';
import { expect, test } from 'vitest';
import { ResultPlayer } from './ResultPlayer';

test('a result that could not be loaded is loaded again when the device is online', async () => {
  const path = '/media/tunes/result/2.wav';
  await world.addFault({ path, status: 503 });
  const { container } = mount(<ResultPlayer name="Mix" src={world.origin + path} />);
  const audio = container.querySelector('audio')!;
  await expect.poll(() => audio.error).not.toBeNull();
  await world.clearFaults();
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => audio.duration).toBeCloseTo(2);
});
