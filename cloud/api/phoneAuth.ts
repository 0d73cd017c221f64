/*
 * Serves the password login by phone number and limits how many wrong passwords a number may
 * collect, counted in memory for as long as the process runs.
 */
import { type Family, jsonBody, Refusal } from '../contract';

const MOST_MISSES = 10;
const MISSES_COUNT_MS = 10 * 60_000;

export const phoneAuth: Family = (routes, { accounts }) => {
  /** When wrong passwords came, by number: guessing has to end somewhere. */
  const misses = new Map<string, number[]>();

  routes.post('/api/phone-auth/password-login', async (c) => {
    const { phone_number: phone, password } = await jsonBody(c);
    if (typeof phone !== 'string' || typeof password !== 'string') throw new Refusal(400, '请求格式错误');
    // Misses are counted by digits alone, so spaces or dashes don't start a new count. The lookup
    // still gets the number as typed.
    const number = phone.replace(/\D/g, '');
    const now = c.get('now');
    // A sliding window: a refused attempt isn't recorded, so logins resume as old misses pass ten
    // minutes.
    const recent = (misses.get(number) ?? []).filter((missedAt) => now - missedAt < MISSES_COUNT_MS);
    if (recent.length >= MOST_MISSES) throw new Refusal(429, '登录尝试过于频繁，请稍后再试');

    const session = await accounts.phoneSession(phone, password, c.var);
    if (!session) {
      misses.set(number, [...recent, now]);
      throw new Refusal(401, '手机号或密码错误');
    }
    misses.delete(number);
    return c.json({ session });
  });
};
