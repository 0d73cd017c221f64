import { world } from '@testing/world';
import { beforeEach, expect, test } from 'vitest';
import { phonePasswordLogin } from './phoneLogin';

const LOGIN = '/api/phone-auth/password-login';
const newNumber = () => `135${String(Math.random()).slice(2, 10)}`;

beforeEach(() => world.clearFaults());

test('the number of password attempts is limited', async () => {
  const { phone, password } = await world.createAccount({ phone: newNumber() });
  for (let guess = 0; guess < 10; guess += 1) {
    await expect(phonePasswordLogin(phone!, `guess-${guess}`)).rejects.toThrow('手机号或密码错误');
  }
  await expect(phonePasswordLogin(phone!, password)).rejects.toThrow('登录尝试过于频繁，请稍后再试');
});

test.each([
  [{ status: 500, body: { detail: { message: '短信通道维护中' } } }, '短信通道维护中'],
  [{ status: 500 }, '手机号登录暂时不可用，请稍后重试'],
  [{ status: 200, body: { session: { access_token: 'a' } } }, '手机号登录未返回有效会话'],
])('%o is told as "%s"', async (fault, text) => {
  await world.addFault({ path: LOGIN, ...fault });
  await expect(phonePasswordLogin(newNumber(), 'secret-123')).rejects.toThrow(text);
});
