import { z } from 'zod';
import { HttpError, type RouteModule } from '../../contract';
import { readBody } from '../../input';

export const phoneAuth: RouteModule = (routes, { accounts }) => {
  routes.post('/api/phone-auth/password-login', async (c) => {
    const { phone_number: phone, password } = await readBody(c, {
      phone_number: z.string(),
      password: z.string(),
    });
    const session = await accounts.phoneSession(phone, password, c.var);
    if (!session) throw new HttpError(401, '手机号或密码错误');
    return c.json({ session });
  });
};
