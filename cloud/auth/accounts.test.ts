import { once } from 'node:events';
import { type IncomingMessage, request } from 'node:http';
import type { AuthError } from '@supabase/supabase-js';
import { afterAll, expect, it } from 'vitest';
import { openCloud } from '../fixture';

const cloud = await openCloud();
afterAll(() => cloud.close());

const password = 'secret-1';
const newEmail = () => `${crypto.randomUUID()}@example.com`;
const codeOf = ({ error }: { error: AuthError | null }) => error?.code ?? null;
const lastMail = async (to: string) => (await cloud.world.mails(to)).at(-1)!;

/** A well-formed code that differs from the given one. */
const otherCode = (code: string) => (code === '000000' ? '111111' : '000000');

/** Calls as another caller. `fetch` ignores a host name in the headers. */
async function statusFrom(name: string, path: string, body: object): Promise<number | undefined> {
  const headers = { ...cloud.world.headers, host: `${name}.localhost` };
  const call = request(`${cloud.world.origin}/auth/v1/${path}`, { method: 'POST', headers });
  call.end(JSON.stringify(body));
  const [reply] = (await once(call, 'response')) as [IncomingMessage];
  reply.resume();
  return reply.statusCode;
}

it('signs up with a mailed code, which works once', async () => {
  const { auth } = cloud.client();
  const email = newEmail();
  const signUp = { email: ` ${email.toUpperCase()}`, password, options: { data: { display_name: '小雨' } } };

  const { data } = await auth.signUp(signUp);
  expect(data).toMatchObject({ session: null, user: { email, user_metadata: { display_name: '小雨' } } });
  expect(codeOf(await auth.signInWithPassword({ email, password }))).toBe('email_not_confirmed');

  const { code: token } = await lastMail(email);
  const verify = (code: string) => auth.verifyOtp({ email, token: code, type: 'signup' });
  expect(codeOf(await verify(otherCode(token)))).toBe('otp_expired');
  const verified = await verify(token);
  expect(verified.data.session?.user.email).toBe(email);
  expect(codeOf(await verify(token))).toBe('otp_expired');
  expect((await auth.getUser()).data.user?.email).toBe(email);
});

it('mails at most one code of a kind a minute, and each replaces the one before', async () => {
  const email = newEmail();
  const { auth } = cloud.client();
  await auth.signUp({ email, password });
  await cloud.world.advanceClock(20_500);
  for (const again of [
    () => auth.resend({ type: 'signup', email }),
    () => auth.signUp({ email, password }),
  ]) {
    const { error } = await again();
    expect(error).toMatchObject({ status: 429, code: 'over_email_send_rate_limit' });
    expect(error!.message).toMatch(
      /^For security purposes, you can only request this after 3[89] seconds\.$/,
    );
  }
  expect(codeOf(await auth.resetPasswordForEmail(email))).toBeNull();

  await cloud.world.advanceClock(40_000);
  expect(codeOf(await auth.resend({ type: 'signup', email }))).toBeNull();
  const [first, , second] = await cloud.world.mails(email);
  const verify = (token: string) => auth.verifyOtp({ email, token, type: 'signup' });
  expect(codeOf(await verify(first!.code))).toBe('otp_expired');
  expect(codeOf(await verify(second!.code))).toBeNull();
});

it('tells only by missing identities that an address has an account, and mails nothing', async () => {
  const email = newEmail();
  const { auth } = cloud.client();
  const signUp = async (typed: string) => (await auth.signUp({ email, password: typed })).data.user!;
  const created = await signUp(password);
  expect(created.identities).toHaveLength(1);
  await auth.verifyOtp({ email, token: (await lastMail(email)).code, type: 'signup' });

  const invented = await signUp('another-1');
  expect(Object.keys(invented).sort()).toEqual(Object.keys(created).sort());
  expect(invented).toMatchObject({ email, identities: [] });
  expect(invented.id).not.toBe(created.id);
  expect(await cloud.world.mails(email)).toHaveLength(1);
  expect(codeOf(await auth.signInWithPassword({ email, password }))).toBeNull();
});

it('limits guesses of codes and passwords', async () => {
  const { email, password } = await cloud.world.createAccount();
  const { auth } = cloud.client();
  await auth.resetPasswordForEmail(email!);
  const { code: token } = await lastMail(email!);
  for (let guess = 0; guess < 10; guess++) {
    await auth.verifyOtp({ email: email!, token: otherCode(token), type: 'recovery' });
    await auth.signInWithPassword({ email: email!, password: `wrong-${guess}` });
  }
  const enterNewCode = async () =>
    codeOf(await auth.verifyOtp({ email: email!, token: (await lastMail(email!)).code, type: 'recovery' }));
  expect(await enterNewCode()).toBe('over_request_rate_limit');
  const signIn = async () => codeOf(await auth.signInWithPassword({ email: email!, password }));
  expect(await signIn()).toBe('over_request_rate_limit');

  // Somebody else's guesses don't lock the owner out.
  expect(await statusFrom('owner', 'token?grant_type=password', { email, password })).toBe(200);
  expect(await statusFrom('owner', 'verify', { email, token, type: 'recovery' })).toBe(200);

  await cloud.world.advanceClock(601_000);
  expect(await signIn()).toBeNull();
  await auth.resetPasswordForEmail(email!);
  expect(await enterNewCode()).toBeNull();
});

it('limits the guesses of all callers together', async () => {
  const { email } = await cloud.world.createAccount();
  const tryCode = (name: string, token: string) =>
    statusFrom(name, 'verify', { email, token, type: 'recovery' });

  const statuses: (number | undefined)[] = [];
  for (let guess = 0; guess < 60; guess++) statuses.push(await tryCode(`guest-${guess}`, '000000'));
  expect(statuses.filter((status) => status === 403)).toHaveLength(50);
  expect(statuses.at(-1)).toBe(429);
});

it('counts parallel password guesses against the limit', async () => {
  const { email } = await cloud.world.createAccount();
  const { auth } = cloud.client();
  const guesses = Array.from({ length: 30 }, (_, guess) =>
    auth.signInWithPassword({ email: email!, password: `wrong-${guess}` }),
  );
  const checked = (await Promise.all(guesses)).filter((reply) => codeOf(reply) === 'invalid_credentials');
  expect(checked).toHaveLength(10);
});

it('keeps the first form of an address that is not confirmed yet', async () => {
  const { auth } = cloud.client();
  const email = newEmail();
  await auth.signUp({ email, password, options: { data: { display_name: 'first' } } });
  await cloud.world.advanceClock(60_000);
  await auth.signUp({ email, password: 'another-1', options: { data: { display_name: 'second' } } });
  const { data } = await auth.verifyOtp({ email, token: (await lastMail(email)).code, type: 'signup' });
  expect(data.user?.user_metadata).toEqual({ display_name: 'first' });
  expect(codeOf(await auth.signInWithPassword({ email, password: 'another-1' }))).toBe('invalid_credentials');
  expect(codeOf(await auth.signInWithPassword({ email, password }))).toBeNull();
});

it('recovers an account with a mailed code and sets a new password', async () => {
  const account = await cloud.world.createAccount();
  const email = account.email!;
  const { auth } = cloud.client();

  await auth.resetPasswordForEmail(email);
  const { code: token } = await lastMail(email);
  expect(codeOf(await auth.verifyOtp({ email, token, type: 'signup' }))).toBe('otp_expired');
  await auth.verifyOtp({ email, token, type: 'recovery' });
  const elsewhere = cloud.client().auth;
  await elsewhere.signInWithPassword({ email, password: account.password });
  await auth.updateUser({ data: { kept: 1, login_password_set: false } });
  expect(codeOf(await auth.updateUser({ password: 'short' }))).toBe('weak_password');
  const same = await auth.updateUser({ password: account.password, data: { kept: 2 } });
  expect(codeOf(same)).toBe('same_password');
  const { data } = await auth.updateUser({ password: 'another-1', data: { login_password_set: true } });
  expect(data.user?.user_metadata).toEqual({ kept: 1, login_password_set: true });
  expect(codeOf(await auth.refreshSession())).toBeNull();
  expect(codeOf(await elsewhere.refreshSession())).toBe('refresh_token_not_found');

  expect(codeOf(await auth.signInWithPassword({ email, password: account.password }))).toBe(
    'invalid_credentials',
  );
  expect(codeOf(await auth.signInWithPassword({ email, password: 'another-1' }))).toBeNull();
});

it('reveals neither at recovery nor at sign-in whether an address has an account', async () => {
  const email = newEmail();
  const { auth } = cloud.client();
  expect(codeOf(await auth.resetPasswordForEmail(email))).toBeNull();
  expect(codeOf(await auth.signInWithPassword({ email, password }))).toBe('invalid_credentials');
  expect(await cloud.world.mails(email)).toEqual([]);
});

it('exchanges the code of a mailed link only with the secret of the app that asked', async () => {
  const { email } = await cloud.world.createAccount();
  const asking = cloud.client().auth;
  await asking.resetPasswordForEmail(email!);
  const { linkCode } = await lastMail(email!);

  const other = cloud.client().auth;
  await other.resetPasswordForEmail(newEmail());
  expect(codeOf(await other.exchangeCodeForSession(linkCode!))).toBe('flow_state_not_found');
  expect((await asking.exchangeCodeForSession(linkCode!)).data.user?.email).toBe(email);
});

it('rotates refresh tokens; the old one stays valid for 10 s, and until a new one is used', async () => {
  const { session } = await cloud.world.createAccount();
  const refresh = (held: { refresh_token: string } = session) => cloud.client().auth.refreshSession(held);

  const both = await Promise.all([refresh(), refresh()]);
  expect(both.map(codeOf)).toEqual([null, null]);
  await cloud.world.advanceClock(60_000);
  expect(codeOf(await refresh())).toBeNull();
  expect(codeOf(await refresh(both[0].data.session!))).toBeNull();
  expect(codeOf(await refresh())).toBe('refresh_token_already_used');
  expect(codeOf(await refresh(both[1].data.session!))).toBeNull();
});

it('ends the session at sign-out', async () => {
  const { account, client } = await cloud.person();
  await client.auth.signOut();
  const late = cloud.client().auth;
  expect(codeOf(await late.refreshSession(account.session))).toBe('refresh_token_not_found');
  expect((await late.getUser(account.session.access_token)).error?.name).toBe('AuthSessionMissingError');
});

it('refuses expired and forged tokens, so that apps request new ones', async () => {
  const { account } = await cloud.person();
  const { access_token: token } = account.session;
  const ask = (authorization: string) =>
    cloud.request('/rest/v1/user_profiles?select=id', { headers: { authorization } });
  expect((await ask(`Bearer ${token}`)).status).toBe(200);

  const [head, , signature] = token.split('.');
  const claims = Buffer.from(JSON.stringify({ sub: account.session.user.id, exp: 9e9 })).toString(
    'base64url',
  );
  for (const forged of [`${head}.${claims}.${signature}`, `${head}.${claims}.`, 'nonsense']) {
    expect((await ask(`Bearer ${forged}`)).status).toBe(401);
    expect((await cloud.request('/api/membership/me', { headers: { authorization: forged } })).status).toBe(
      401,
    );
  }
  await cloud.world.advanceClock(3_601_000);
  const reply = await ask(`Bearer ${token}`);
  expect([reply.status, await reply.json()]).toEqual([
    401,
    expect.objectContaining({ code: 'PGRST301', message: 'JWT expired' }),
  ]);
});

it('signs in by phone number and password, however the number is written', async () => {
  const phone = `138${String(Math.random()).slice(2, 10)}`;
  const account = await cloud.world.createAccount({ phone });
  const login = (phone_number: string, typed: string) =>
    cloud.request('/api/phone-auth/password-login', {
      method: 'POST',
      body: JSON.stringify({ phone_number, password: typed }),
    });
  expect(await (await login(`+86 ${phone}`, account.password)).json()).toMatchObject({
    session: { access_token: expect.any(String), refresh_token: expect.any(String), user: { phone } },
  });
  expect((await login(phone, 'wrong')).status).toBe(401);
});

it.each([
  ['signup', '{', 'validation_failed'],
  ['signup', '{"email":"x","password":"secret-1"}', 'validation_failed'],
  ['token?grant_type=magic', '{}', 'validation_failed'],
  ['verify', '{"email":"a@b.cn","token":5,"type":"signup"}', 'validation_failed'],
])('answers a malformed call to %s with a clear error', async (path, body, code) => {
  const reply = await cloud.request(`/auth/v1/${path}`, { method: 'POST', body });
  expect([reply.status, await reply.json()]).toEqual([400, expect.objectContaining({ error_code: code })]);
});
