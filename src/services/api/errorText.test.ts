import { expect, test } from 'vitest';
import { errorText } from './errorText';
import { ApiError } from './replies';

const LINE_LOST = '网络连接已断开，请检查网络后重试';

const databaseError = (code: string, message: string) =>
  Object.assign(new Error(message), { name: 'PostgrestError', code });

test.each([
  ['a refusal keeps its text', new Error('评论已关闭'), '评论已关闭'],
  ['so does one that the database was taught', databaseError('P0001', '请稍后再来'), '请稍后再来'],
  ['a broken rule names tables', databaseError('23503', 'violates foreign key constraint'), 'failed'],
  ['a lost connection is named as such', new TypeError('Failed to fetch'), LINE_LOST],
  ['a proxy answers with its page', new Error('\n<html><h1>502</h1>'), 'failed'],
  [
    'the backend client passes it on',
    Object.assign(new Error('Failed to fetch'), { name: 'AuthRetryableFetchError', status: 0 }),
    LINE_LOST,
  ],
  ['a bare status says nothing', new Error('请求失败(500)'), 'failed'],
  ['nor in other words', new Error('HTTP 502'), 'failed'],
  ['a raw reply is for the log', new ApiError('pg_update_403: {"code":"42501"}', 403), 'failed'],
  [
    'unless the database was taught what it says',
    new ApiError('pg_update_400: {}', 400, { code: 'P0001', message: '昵称已被使用' }),
    '昵称已被使用',
  ],
  ['nothing was said', new Error(''), 'failed'],
  ['not an error', 'text', 'failed'],
])('%s', (_name, error, told) => {
  expect(errorText(error, 'failed')).toBe(told);
});
