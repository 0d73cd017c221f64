import { expect, test } from 'vitest';
import { type FailureKind, failureOf, NotSentError, NotSignedInError } from './failures';
import { ApiError } from './replies';

const named = (name: string, fields: object): Error => Object.assign(new Error('…'), { name, ...fields });

test.each<[string, unknown, FailureKind, string?]>([
  ['a refusal', new ApiError('…', 402, { detail: { code: 'POINTS' } }), 'refused', 'POINTS'],
  ['work that failed', new ApiError('…', 422, { detail: { code: 'JOB_FAILED' } }), 'refused', 'JOB_FAILED'],
  ['a good status whose body says no', new ApiError('…', 200, { ok: false }), 'refused'],
  ["a captive portal's page", new ApiError('…', 200), 'unknown'],
  ["a proxy's page", new ApiError('…', 404), 'unknown'],
  ['a server in trouble', new ApiError('…', 502, { detail: '…' }), 'unknown'],
  ['a service without providers', new ApiError('…', 503, { detail: { code: 'NONE' } }), 'refused', 'NONE'],
  ['tables without a database', new ApiError('…', 503, { code: 'PGRST002' }), 'unknown', 'PGRST002'],
  ['a query that took too long', { code: '57014', message: '…' }, 'unknown', '57014'],
  ['too many calls', new ApiError('…', 429, {}), 'notSent'],
  ['an expired session', new ApiError('…', 401, {}), 'signedOut'],
  ['no session', new NotSignedInError(), 'signedOut'],
  ['a connection lost on the way', new TypeError('Failed to fetch'), 'unknown'],
  ['a call made offline', new NotSentError('Failed to fetch'), 'notSent'],
  ['a time-out', new DOMException('…', 'TimeoutError'), 'unknown'],
  ['a broken rule of the database', { code: '23505', message: '…' }, 'refused', '23505'],
  ['a lost call to the database', { code: '', message: 'TypeError: Failed to fetch' }, 'unknown'],
  ["a proxy's page in place of its reply", { message: '<html>…' }, 'unknown'],
  ['an expired token there', { code: 'PGRST301', message: '…' }, 'signedOut', 'PGRST301'],
  ['a wrong password', named('AuthApiError', { status: 400, code: 'bad' }), 'refused', 'bad'],
  ['a sign-in without an answer', named('AuthRetryableFetchError', { status: 0 }), 'unknown'],
  ['an upload that was refused', named('StorageApiError', { status: 413 }), 'refused'],
  ['an error of our own', new Error('no file'), 'refused'],
])('%s', (_name, error, kind, code = '') => {
  expect(failureOf(error)).toEqual({ kind, code });
});
