import { type Family, HttpError } from '../../contract';
import { jsonBody } from '../../requests';

export const phoneAuth: Family = (routes, { accounts }) => {
  routes.post('/api/phone-auth/password-login', async (c) => {
    const { phone_number: phone, password } = await jsonBody(c);
    if (typeof phone !== 'string' || typeof password !== 'string') throw new HttpError(400, '请求格式错误');
    const session = await accounts.phoneSession(phone, password, c.var);
    if (!session) throw new HttpError(401, '手机号或密码错误');
    return c.json({ session });
  });
};
