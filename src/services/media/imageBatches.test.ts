import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { apiRequest } from '@/services/api/apiRequest';
import { submitImageBatch, waitForImageBatch } from './imageBatches';

const session = vi.hoisted(() => ({ token: null as string | null }));
vi.mock('@/services/api/accessTokens', () => ({ getSessionToken: async () => session.token }));
vi.mock('@/services/api/apiRequest', () => ({ apiRequest: vi.fn() }));
vi.mock('@/texts/setup', () => ({ i18next: { t: (key: string) => key }, requireTexts() {}, loadTexts() {} }));

const send = vi.mocked(apiRequest);
const reply = (body: object, status = 200) => send.mockResolvedValueOnce(Response.json(body, { status }));
const waitForBatch = () => waitForImageBatch({ batchId: 'b', accessToken: 'first' }, { onProgress() {} });

beforeEach(() => {
  send.mockReset();
  vi.useFakeTimers();
});
afterEach(() => void vi.useRealTimers());

it.each([
  [402, { detail: { code: 'MEMBERSHIP_POINTS_INSUFFICIENT' } }, 'MEMBERSHIP_POINTS_INSUFFICIENT'],
  [503, { detail: { code: 'IMAGE_PROVIDER_EXHAUSTED' } }, 'IMAGE_PROVIDER_EXHAUSTED'],
  [500, { detail: 'stack trace' }, 'generic'],
  [200, { ok: true }, 'generic'],
])('reports a submission answered with %i %j as %s', async (status, body, message) => {
  reply(body, status);
  const request = { prompt: 'sea', aspect_ratio: '1:1', n: 1, image_model: 'VESARO-image-2' } as const;
  await expect(submitImageBatch(request, 'generic')).rejects.toThrow(message);
});

it('repeats a lost poll and one that hangs, with the token that is current', async () => {
  send.mockRejectedValueOnce(new TypeError('Failed to fetch')).mockReturnValueOnce(new Promise(() => {}));
  reply({ ok: true, status: 'completed', succeeded_count: 1 });
  const ended = waitForBatch();
  await vi.runAllTimersAsync();
  expect((await ended).status).toBe('completed');

  const token = send.mock.lastCall![2]!.token as () => Promise<string>;
  expect(await token()).toBe('first');
  session.token = 'renewed';
  expect(await token()).toBe('renewed');
});

it('gives up after 15 minutes without an answer', async () => {
  send.mockRejectedValue(new TypeError('Failed to fetch'));
  const startedAt = Date.now();
  const failure = expect(waitForBatch()).rejects.toThrow('仍在排队');
  await vi.runAllTimersAsync();
  await failure;
  expect(Date.now() - startedAt).toBe(900_000);
});

it("ends at a refused poll, and at an empty batch with a task's membership code", async () => {
  reply({ ok: false, detail: '任务不存在' }, 404);
  await expect(waitForBatch()).rejects.toThrow('任务不存在');

  const tasks = [
    { error_code: 'IMAGE_PROVIDER_EXHAUSTED' },
    { error_code: 'MEMBERSHIP_POINTS_INSUFFICIENT' },
  ];
  reply({ ok: true, status: 'failed', tasks });
  await expect(waitForBatch()).rejects.toThrow('MEMBERSHIP_POINTS_INSUFFICIENT');
});
