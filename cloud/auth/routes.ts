import { type Context, Hono } from 'hono';
import { z } from 'zod';
import type { CloudEnv } from '../contract';
import { field, readBody } from '../input';
import type { Accounts } from './accounts';
import { AuthError } from './authError';
import { bearerOf } from './caller';
import type { Challenge } from './codes';
import type { Claims, TokenSigner } from './tokens';
import { emailOf, phoneOf } from './users';

const required = z.string().min(1);
const email = field.key;
const metadata = field.object.catch({});
const purpose = z.enum(['signup', 'recovery']);
const pkce = z.object({ code_challenge: z.string().nullish(), code_challenge_method: z.string().nullish() });

/** The account calls of the hosted backend's client, under "/auth/v1". */
export function accountRoutes(accounts: Accounts, signer: TokenSigner): Hono<CloudEnv> {
  const routes = new Hono<CloudEnv>();

  const claimsOf = (c: Context<CloudEnv>): Claims => {
    const token = bearerOf(c.req.header('authorization'));
    if (!token) throw new AuthError(401, 'no_authorization', 'This endpoint requires a valid Bearer token');
    const claims = signer.read(token, c.get('now'));
    if (!claims || claims === 'expired' || !claims.session_id) {
      throw new AuthError(403, 'bad_jwt', 'invalid JWT: unable to parse or verify signature');
    }
    return claims;
  };

  routes.post('/signup', async (c) => {
    const body = await readBody(c, { email, password: required, data: metadata, ...pkce.shape });
    const form = {
      email: body.email,
      password: body.password,
      metadata: body.data,
      challenge: challengeOf(body),
    };
    return c.json(await accounts.signUp(form, c.get('now')));
  });

  async function grantSession(c: Context<CloudEnv>) {
    switch (c.req.query('grant_type')) {
      case 'password': {
        const body = await readBody(c, {
          email: email.optional(),
          phone: field.key.optional(),
          password: required,
        });
        const identifier = body.phone ? { phone: phoneOf(body.phone) } : { email: emailOf(body.email ?? '') };
        return accounts.signIn(identifier, body.password, c.var);
      }
      case 'refresh_token': {
        const { refresh_token } = await readBody(c, { refresh_token: required });
        return accounts.refresh(refresh_token, c.var);
      }
      case 'pkce': {
        const { auth_code, code_verifier } = await readBody(c, {
          auth_code: required,
          code_verifier: required,
        });
        return accounts.exchangeLinkCode(auth_code, code_verifier, c.var);
      }
      default:
        throw new AuthError(400, 'validation_failed', 'unsupported_grant_type');
    }
  }
  routes.post('/token', async (c) => c.json(await grantSession(c)));

  routes.post('/recover', async (c) => {
    const body = await readBody(c, { email, ...pkce.shape });
    await accounts.sendCode(body.email, 'recovery', challengeOf(body), c.get('now'));
    return c.json({});
  });

  routes.post('/resend', async (c) => {
    const body = await readBody(c, { email, type: purpose, ...pkce.shape });
    await accounts.sendCode(body.email, body.type, challengeOf(body), c.get('now'));
    return c.json({});
  });

  routes.post('/verify', async (c) => {
    const body = await readBody(c, { email, type: purpose, token: required });
    return c.json(await accounts.verifyCode(body.email, body.type, body.token, c.var));
  });

  routes.get('/user', async (c) => c.json(await accounts.userOf(claimsOf(c))));

  routes.put('/user', async (c) => {
    const claims = claimsOf(c);
    const body = await readBody(c, {
      email: z.string().optional(),
      phone: z.string().optional(),
      password: required.optional(),
      data: metadata,
    });
    if (body.email !== undefined || body.phone !== undefined) {
      throw new AuthError(422, 'validation_failed', '暂不支持更换邮箱或手机号');
    }
    return c.json(await accounts.update(claims, { password: body.password, metadata: body.data }));
  });

  routes.post('/logout', async (c) => {
    await accounts.signOut(claimsOf(c), c.req.query('scope'));
    return c.body(null, 204);
  });

  return routes;
}

function challengeOf({
  code_challenge: text,
  code_challenge_method: method,
}: z.infer<typeof pkce>): Challenge | null {
  return text ? { text, method: method === 'plain' ? 'plain' : 's256' } : null;
}
