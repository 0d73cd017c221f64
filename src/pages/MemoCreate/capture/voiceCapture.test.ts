import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { startVoiceCapture, type VoiceRecording } from './voiceCapture';

class FakeRecorder extends EventTarget {
  static recorded = '';
  state = 'inactive';
  mimeType = 'audio/mp4';
  start() {
    this.state = 'recording';
    queueMicrotask(() => this.deliver());
  }
  stop() {
    this.state = 'inactive';
    queueMicrotask(() => {
      this.deliver();
      this.dispatchEvent(new Event('stop'));
    });
  }
  deliver() {
    this.dispatchEvent(
      Object.assign(new Event('dataavailable'), { data: new Blob([FakeRecorder.recorded]) }),
    );
  }
}

const track = { stop: vi.fn() };
const getUserMedia = vi.fn();
const listener = { onElapsed: vi.fn(), onComplete: vi.fn(), onHidden: vi.fn(), onError: vi.fn() };
let page: EventTarget;
let visit: AbortController;

beforeEach(() => {
  vi.resetAllMocks();
  vi.useFakeTimers();
  visit = new AbortController();
  FakeRecorder.recorded = 'sound';
  getUserMedia.mockResolvedValue({ getTracks: () => [track] });
  page = new EventTarget();
  vi.stubGlobal('window', page);
  vi.stubGlobal('document', new EventTarget());
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } });
  vi.stubGlobal('MediaRecorder', FakeRecorder);
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('stops by itself after three minutes and frees the microphone', async () => {
  await startVoiceCapture(visit.signal, listener);
  await vi.advanceTimersByTimeAsync(179_900);
  expect(track.stop).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(500);
  expect(listener.onComplete.mock.calls).toMatchObject([[{ mimeType: 'audio/mp4', durationMs: 180_000 }]]);
  expect(track.stop).toHaveBeenCalled();
  expect(vi.getTimerCount()).toBe(0);
});

test('silences the music, and ends when that is played again', async () => {
  const music = { pause: vi.fn() };
  takeAudioFocus(music);
  await startVoiceCapture(visit.signal, listener);
  expect(music.pause).toHaveBeenCalledOnce();
  takeAudioFocus(music);
  await vi.advanceTimersByTimeAsync(0);
  expect(listener.onComplete).toHaveBeenCalledOnce();
});

test('hands over what is recorded when the page is left, and goes on', async () => {
  const stop = await startVoiceCapture(visit.signal, listener);
  await vi.advanceTimersByTimeAsync(5000);
  page.dispatchEvent(new Event('pagehide'));
  const [[recording]] = listener.onHidden.mock.calls as [[VoiceRecording]];
  expect(recording).toMatchObject({ mimeType: 'audio/mp4', durationMs: 5000 });
  expect(await recording.blob.text()).toBe('sound');

  stop!();
  await vi.advanceTimersByTimeAsync(0);
  expect(await listener.onComplete.mock.calls[0]![0].blob.text()).toBe('soundsound');
  page.dispatchEvent(new Event('pagehide'));
  expect(listener.onHidden).toHaveBeenCalledOnce();
});

test('reports a recording without data', async () => {
  FakeRecorder.recorded = '';
  (await startVoiceCapture(visit.signal, listener))!();
  await vi.advanceTimersByTimeAsync(0);
  expect(listener.onError.mock.calls).toEqual([['录音失败，请重试']]);
  expect(listener.onComplete).not.toHaveBeenCalled();
});

test.each([
  ['NotAllowedError', '请在系统设置中允许使用麦克风'],
  ['NotFoundError', '未检测到可用麦克风'],
  ['AbortError', '无法访问麦克风'],
])('explains a refusal with %s', async (name, text) => {
  getUserMedia.mockRejectedValue(new DOMException('', name));
  expect(await startVoiceCapture(visit.signal, listener)).toBeNull();
  expect(listener.onError.mock.calls).toEqual([[text]]);
});

test.each(['the prompt', 'the recording'])(
  'leaving during %s frees the microphone and reports nothing',
  async (moment) => {
    const starting = startVoiceCapture(visit.signal, listener);
    if (moment === 'the recording') await starting;
    visit.abort();
    await vi.advanceTimersByTimeAsync(0);
    expect(track.stop).toHaveBeenCalled();
    expect(listener.onComplete).not.toHaveBeenCalled();
    expect(listener.onError).not.toHaveBeenCalled();
    expect(vi.getTimerCount()).toBe(0);
  },
);
