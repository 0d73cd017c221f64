/*
 * Runs the invitation, task overview and agreement services in a browser against the simulated
 * backend in `world`. Tests sign in accounts, inject faults into chosen paths and count the
 * recorded calls. Storage, faults and calls outlive a single test, so they are reset before each
 * one.
 */
import { signInAs, signInAsNewAccount, signOutOfPage, world } from '@testing/world';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { acceptAppAgreements } from '@/services/account/acceptance';
import { fetchAppAgreements } from '@/services/account/agreements';
import {
  bindInvitation,
  fetchMyInvitations,
  getInstallationId,
  readPendingInvitation,
  redeemInvitationCode,
  savePendingInvitation,
  validateInvitationCode,
} from './invitations';
import { clearTaskOverviewCache, getTaskOverview } from './taskOverview';

const DAY_MS = 86_400_000;
const steps = { validate: validateInvitationCode, save: savePendingInvitation, bind: bindInvitation };

// The installation id has to go as well: with an id left over from an earlier test, the server
// could treat a new account as a phone that was invited before.
beforeEach(async () => {
  sessionStorage.clear();
  localStorage.removeItem('vesaro_installation_id_v1');
  vi.useRealTimers();
  clearTaskOverviewCache();
  await signOutOfPage();
  await world.clearFaults();
  await world.forgetCalls();
});

describe('the pending invitation', () => {
  test('of a link is kept for a day, also without the link', () => {
    const found = readPendingInvitation('?invite=%20ABC%20&share=s1');
    expect(found).toMatchObject({ code: 'ABC', shareId: 's1', sourceType: 'open_parameter' });
    expect(readPendingInvitation('')).toEqual(found);
    // Moves the clock on by a full day. The entry's age is then at least the lifetime, and the
    // check uses >=, so the limit itself already counts as expired.
    vi.useFakeTimers({ now: Date.now() + DAY_MS });
    expect(readPendingInvitation('')).toBeNull();
    // Reading an expired invitation also deletes it from the tab's storage.
    expect(sessionStorage).toHaveLength(0);
  });

  test('stays when it cannot be bound', async () => {
    await signInAsNewAccount();
    const pending = savePendingInvitation('NOBODY');
    await expect(bindInvitation(pending)).rejects.toThrow('邀请码无效，请核对后重试');
    // Storage is cleared only after a successful bind, so the code is still there for another try.
    expect(readPendingInvitation('')).toEqual(pending);
  });
});

test('a redeemed code counts for its owner, and once for the phone', async () => {
  const owner = await signInAsNewAccount();
  const code = (await getTaskOverview()).chains[0]!.invite_code!;
  await expect(redeemInvitationCode(code, steps)).rejects.toThrow('不能使用自己的邀请码');

  await signInAsNewAccount();
  const othersCode = (await getTaskOverview()).chains[0]!.invite_code!;
  expect(othersCode).not.toBe(code);
  await signInAsNewAccount({ displayName: '好友' });
  // The first bind request loses its answer, so the redemption below succeeds only if the request
  // is repeated.
  await world.addFault({ path: '/api/invitations/bind', cut: 'answer', times: 1 });
  // Spaces and lower case are deliberate: the code is trimmed before it is sent, and the
  // validation returns it in the server's spelling.
  const { validation, result } = await redeemInvitationCode(` ${code.toLowerCase()} `, steps);
  expect([validation.code, result.status]).toEqual([code, 'qualified']);
  expect(readPendingInvitation('')).toBeNull();
  // The account is bound by now, so even another person's valid code is refused.
  await expect(redeemInvitationCode(othersCode, steps)).rejects.toThrow('已绑定过邀请码');

  // A different account in the same browser sends the same stored installation id. Its invitation
  // is therefore put under review instead of qualifying.
  await signInAsNewAccount();
  expect((await redeemInvitationCode(code, steps)).result.status).toBe('review');

  await signInAs(owner);
  // Passing true bypasses the cached overview. Progress is 1 although two accounts used the code,
  // because the one under review doesn't count.
  const [chain] = (await getTaskOverview(true)).chains;
  expect(chain).toMatchObject({ progress: 1, nodes: [{ completed: true }, { completed: false }, {}, {}] });
  expect(await fetchMyInvitations()).toMatchObject({
    invitations: [{ status: 'review' }, { status: 'qualified', display_name: '好友' }],
    rewards: [{ node_key: 'invite_1', reward_key: 'desktop_pet_bundle', status: 'granted' }],
  });
});

test('the task overview is asked for once in 15 seconds', async () => {
  await signInAsNewAccount();
  await getTaskOverview();
  await getTaskOverview();
  await getTaskOverview(true);
  // Three calls make two requests: the first loads, the second is served from the cache, and the
  // third is forced.
  expect((await world.calls()).filter(({ path }) => path === '/api/tasks/overview')).toHaveLength(2);
});

test('an installation keeps its id, unless storage is blocked', () => {
  expect(getInstallationId()).toBe(getInstallationId());
  localStorage.removeItem('vesaro_installation_id_v1');
  // Makes each write to storage throw, as a browser does when storage is blocked. The id then has
  // to come from the fallback, which the prefix shows.
  const blocked = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('blocked');
  });
  expect(getInstallationId()).toMatch(/^fallback-\d+-\w+$/);
  blocked.mockRestore();
});

describe('accepting the agreements', () => {
  const accept = async () => acceptAppAgreements(await fetchAppAgreements(), 'app_email_login');
  const attempts = async () =>
    (await world.calls()).filter(({ path }) => path === '/api/app/agreements/accept').length;

  // Each row holds the title, the fault, the expected error message and the expected number of
  // requests. In the first row two 503 answers are followed by a success, which makes three
  // requests; in the second the fault stays, and the third attempt is the last.
  test.each([
    ['a busy server is asked again', { status: 503, times: 2 }, undefined, 3],
    ['but not for ever', { status: 503, body: { detail: '繁忙' } }, '繁忙', 3],
    ['a refusal holds', { status: 400, body: { detail: '协议已更新' } }, '协议已更新', 1],
    [
      'also one that looks like success',
      { status: 200, body: { ok: false, message: '未记录' } },
      '未记录',
      1,
    ],
  ])('%s', async (_, fault, refusal, expected) => {
    await signInAsNewAccount();
    await world.addFault({ path: '/api/app/agreements/accept', ...fault });
    // Turns the outcome into a value, undefined for success or else the error's message, so that
    // one assertion covers both kinds of row.
    const failure = await accept().then(
      () => undefined,
      (error: Error) => error.message,
    );
    expect([failure, await attempts()]).toEqual([refusal, expected]);
  });
});
