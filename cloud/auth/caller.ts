import type { MiddlewareHandler } from 'hono';
import type { CloudEnv } from '../contract';
import { refuse } from '../errorResponses';
import type { Accounts } from './accounts';
import { LOCAL_ANON_KEY } from './anonKey';
import type { TokenSigner } from './tokens';

/** Resolves the caller from the bearer token. An invalid or expired token makes an anonymous visitor. */
export function authenticate(accounts: Accounts): MiddlewareHandler<CloudEnv> {
  return async (c, next) => {
    const token = bearerOf(c.req.header('authorization'));
    c.set('caller', token === null ? null : await accounts.callerOf(token, c.get('now')));
    await next();
  };
}

/** Tables and storage reject an invalid token instead, so that apps know when to refresh it. */
export function rejectInvalidToken(signer: TokenSigner): MiddlewareHandler<CloudEnv> {
  return async (c, next) => {
    const token = bearerOf(c.req.header('authorization'));
    if (token !== null && !c.get('caller')) {
      const message = signer.read(token, c.get('now')) === 'expired' ? 'JWT expired' : 'JWT invalid';
      return refuse(c, c.req.path.startsWith('/storage/') ? 403 : 401, message);
    }
    await next();
  };
}

/** The session token; null for the API key that visitors without a session send. */
export function bearerOf(authorization: string | undefined): string | null {
  const token = /^Bearer (.+)$/i.exec(authorization ?? '')?.[1]?.trim();
  return !token || token === LOCAL_ANON_KEY ? null : token;
}
