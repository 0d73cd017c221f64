import { type Context, Hono } from 'hono';
import type { CloudEnv, SessionTime } from '../contract';
import { isRecord } from '../json';
import { jsonBody } from '../requests';
import type { Accounts } from './accounts';
import { AuthError } from './authError';
import { bearerOf } from './caller';
import type { Challenge, CodePurpose } from './codes';
import type { Claims, TokenSigner } from './tokens';
import { emailOf, phoneOf } from './users';

type Body = Record<string, unknown>;

/** The account calls, as the hosted backend's client makes them under "/auth/v1". */
export function accountRoutes(accounts: Accounts, signer: TokenSigner): Hono<CloudEnv> {
  const routes = new Hono<CloudEnv>();

  const claimsOf = (c: Context<CloudEnv>): Claims => {
    const token = bearerOf(c.req.header('authorization'));
    const claims = token && signer.read(token, c.get('now'));
    if (!claims || claims === 'expired' || !claims.session_id) {
      throw new AuthError(401, 'bad_jwt', '登录已失效，请重新登录');
    }
    return claims;
  };

  routes.post('/signup', async (c) => {
    const body = await bodyOf(c);
    const form = {
      email: text(body, 'email'),
      password: text(body, 'password'),
      metadata: record(body.data),
      challenge: challengeOf(body),
    };
    return c.json(await accounts.signUp(form, c.get('now')));
  });

  const sessionFor = (grant: string | undefined, body: Body, at: SessionTime) => {
    const password = () => text(body, 'password');
    switch (grant) {
      case 'password':
        return body.phone
          ? accounts.signIn({ phone: phoneOf(text(body, 'phone')) }, password(), at)
          : accounts.signIn({ email: emailOf(text(body, 'email')) }, password(), at);
      case 'refresh_token':
        return accounts.refresh(text(body, 'refresh_token'), at);
      case 'pkce':
        return accounts.exchangeLinkCode(text(body, 'auth_code'), text(body, 'code_verifier'), at);
      default:
        throw new AuthError(400, 'validation_failed', '不支持的登录方式');
    }
  };
  routes.post('/token', async (c) =>
    c.json(await sessionFor(c.req.query('grant_type'), await bodyOf(c), c.var)),
  );

  routes.post('/recover', async (c) => {
    const body = await bodyOf(c);
    await accounts.sendCode(text(body, 'email'), 'recovery', challengeOf(body), c.get('now'));
    return c.json({});
  });

  routes.post('/resend', async (c) => {
    const body = await bodyOf(c);
    await accounts.sendCode(text(body, 'email'), purposeOf(body), challengeOf(body), c.get('now'));
    return c.json({});
  });

  routes.post('/verify', async (c) => {
    const body = await bodyOf(c);
    return c.json(
      await accounts.verifyCode(text(body, 'email'), purposeOf(body), text(body, 'token'), c.var),
    );
  });

  routes.get('/user', async (c) => c.json(await accounts.userOf(claimsOf(c))));

  routes.put('/user', async (c) => {
    const claims = claimsOf(c);
    const body = await bodyOf(c);
    if (body.email !== undefined || body.phone !== undefined) {
      throw new AuthError(422, 'validation_failed', '暂不支持更换邮箱或手机号');
    }
    const password = body.password === undefined ? undefined : text(body, 'password');
    return c.json(await accounts.update(claims, { password, metadata: record(body.data) }));
  });

  routes.post('/logout', async (c) => {
    await accounts.signOut(claimsOf(c), c.req.query('scope'));
    return c.body(null, 204);
  });

  return routes;
}

async function bodyOf(c: Context<CloudEnv>): Promise<Body> {
  return jsonBody(c).catch(() => {
    throw new AuthError(400, 'bad_json', '请求格式错误');
  });
}

function text(body: Body, name: string): string {
  const value = body[name];
  if (typeof value !== 'string' || !value) {
    throw new AuthError(400, 'validation_failed', `缺少参数：${name}`);
  }
  return value;
}

const record = (value: unknown): object => (isRecord(value) ? value : {});

function purposeOf(body: Body): CodePurpose {
  if (body.type === 'signup' || body.type === 'recovery') return body.type;
  throw new AuthError(400, 'validation_failed', '不支持的验证类型');
}

function challengeOf(body: Body): Challenge | null {
  const { code_challenge: challenge, code_challenge_method: method } = body;
  if (typeof challenge !== 'string' || !challenge) return null;
  return { text: challenge, method: method === 'plain' ? 'plain' : 's256' };
}
