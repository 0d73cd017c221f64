import { settle } from '@testing/react';
import { renderHook } from '@testing/renderHook';
import { expect, test, vi } from 'vitest';
import { useVoiceRecorder } from './useVoiceRecorder';

test("the microphone is explained once, though Android's web view never calls it granted", async () => {
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({ state: 'prompt' } as PermissionStatus);
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(
    async () => new AudioContext().createMediaStreamDestination().stream,
  );
  const callbacks = { onComplete: vi.fn(), onHidden: vi.fn(), onError: vi.fn() };

  const first = renderHook(useVoiceRecorder, callbacks);
  await settle(() => first.result.current.press());
  expect(first.result.current.isRationaleOpen).toBe(true);
  await settle(() => first.result.current.acceptRationale());
  await expect.poll(() => first.result.current.elapsedMs).not.toBeNull();
  first.unmount();

  // The next start of the app has another web view.
  sessionStorage.clear();
  const next = renderHook(useVoiceRecorder, callbacks);
  await settle(() => next.result.current.press());
  await expect.poll(() => next.result.current.elapsedMs).not.toBeNull();
  expect(next.result.current.isRationaleOpen).toBe(false);
});
