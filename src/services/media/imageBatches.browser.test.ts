import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { getAccessTokenSnapshot } from '@/platform/storedSession';
import { lineWaits } from '@/services/api/lineWaits';
import { submitImageBatch, waitForImageBatch } from './imageBatches';

const TASKS = '/api/role/image/tasks';
const request = { prompt: 'sea', aspect_ratio: '1:1', n: 1, image_model: 'VESARO-image-2' } as const;

describe('a submission', () => {
  beforeEach(() => signInAsNewAccount());
  afterEach(() => world.clearFaults());

  it.each([
    [402, { detail: { code: 'MEMBERSHIP_POINTS_INSUFFICIENT' } }, 'MEMBERSHIP_POINTS_INSUFFICIENT'],
    [503, { detail: { code: 'IMAGE_PROVIDER_EXHAUSTED' } }, 'IMAGE_PROVIDER_EXHAUSTED'],
    [400, { detail: 'stack trace' }, ''],
    [200, { ok: true }, ''],
  ])('answered with %i %j fails as %s', async (status, body, message) => {
    await world.addFault({ path: TASKS, status, body });
    await expect(submitImageBatch(request)).rejects.toMatchObject({ message });
  });

  it('whose answer is lost is charged once', async () => {
    const account = await signInAsNewAccount();
    const { points_balance: before } = await world.membershipOf(account);
    const single = await submitImageBatch(request);
    const { points_balance: afterOne } = await world.membershipOf(account);
    await world.addFault({ method: 'POST', path: TASKS, cut: 'answer', times: 2 });
    const repeated = await submitImageBatch(request);
    expect(repeated).not.toBe(single);
    const { points_balance: afterTwo } = await world.membershipOf(account);
    expect(before - afterOne).toBeGreaterThan(0);
    expect(afterOne - afterTwo).toBe(before - afterOne);
  });
});

describe('the wait for a batch', () => {
  const send = vi.spyOn(window, 'fetch');
  const reply = (body: object, status = 200) => send.mockResolvedValueOnce(Response.json(body, { status }));
  const waitForBatch = () => waitForImageBatch('b', { onProgress() {} });

  beforeEach(async () => {
    send.mockReset();
    await signInAsNewAccount();
    vi.useFakeTimers();
  });
  afterEach(() => void vi.useRealTimers());

  it('repeats a lost poll, one that hangs and one whose token cannot be renewed', async () => {
    const polls = [
      Promise.resolve(Response.json({ detail: 'token expired' }, { status: 401 })),
      null,
      new Promise<Response>(() => {}),
      Promise.resolve(Response.json({ ok: true, status: 'completed', succeeded_count: 1 })),
    ];
    send.mockImplementation(async (url) => {
      const answer = String(url).includes(TASKS) && polls.shift();
      if (!answer) throw new TypeError('Failed to fetch');
      return answer;
    });
    const ended = vi.fn();
    void waitForBatch().then(ended);
    const later = async () => {
      await vi.advanceTimersByTimeAsync(5000);
      return ended.mock.lastCall;
    };
    await expect.poll(later, { interval: 10 }).toMatchObject([{ status: 'completed' }]);

    const { headers } = send.mock.lastCall![1]!;
    expect(new Headers(headers).get('Authorization')).toBe(`Bearer ${getAccessTokenSnapshot()}`);
  });

  it.each([
    ['takes images that were finished meanwhile', 'completed'],
    ['gives up if the batch is still running', 'running'],
  ])(
    'asks once more after its limit, when the line is back, says so until then, and %s',
    async (_name, status) => {
      send.mockRejectedValue(new TypeError('Failed to fetch'));
      const ended = vi.fn();
      void waitForBatch().then(ended, ended);
      await vi.advanceTimersByTimeAsync(20 * 60_000);
      expect(ended).not.toHaveBeenCalled();
      expect([...lineWaits.getState().values()]).toEqual(['unanswered']);

      send.mockImplementation(async () => Response.json({ ok: true, status, succeeded_count: 1 }));
      window.dispatchEvent(new Event('online'));
      await expect.poll(() => ended.mock.lastCall?.[0]).toBeDefined();
      const outcome = status === 'running' ? { name: 'TimeoutError' } : { status };
      expect(ended.mock.lastCall).toMatchObject([outcome]);
      expect(lineWaits.getState().size).toBe(0);
    },
  );

  it("ends at a refused poll, and with a task's membership code only when there are no images", async () => {
    reply({ ok: false, detail: '任务不存在' }, 404);
    await expect(waitForBatch()).rejects.toThrow('任务不存在');

    const tasks = [
      { error_code: 'IMAGE_PROVIDER_EXHAUSTED' },
      { error_code: 'MEMBERSHIP_POINTS_INSUFFICIENT' },
    ];
    reply({ ok: true, status: 'failed', tasks });
    await expect(waitForBatch()).rejects.toThrow('MEMBERSHIP_POINTS_INSUFFICIENT');

    reply({ ok: true, status: 'partial', succeeded_count: 1, tasks });
    expect(await waitForBatch()).toMatchObject({ succeeded_count: 1 });
  });
});
