import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

export interface Claims extends Record<string, unknown> {
  /** Seconds since the epoch. */
  exp: number;
}

/** Signs and reads the tokens of one installation. */
export interface TokenSigner {
  sign(claims: Claims): string;
  /** The claims of a token that this installation signed; "expired" after its expiry, null for any other. */
  read(token: string, now: number): Claims | 'expired' | null;
  /** A keyed hash, stored in place of a secret. */
  digest(secret: string): string;
}

const header = encode({ alg: 'HS256', typ: 'JWT' });

export function createTokenSigner(key: Uint8Array): TokenSigner {
  const mac = (text: string) => createHmac('sha256', key).update(text).digest();
  return {
    sign(claims) {
      const content = `${header}.${encode(claims)}`;
      return `${content}.${mac(content).toString('base64url')}`;
    },
    read(token, now) {
      const end = token.lastIndexOf('.');
      const signature = Buffer.from(token.slice(end + 1), 'base64url');
      const expected = mac(token.slice(0, end));
      if (signature.length !== expected.length || !timingSafeEqual(signature, expected)) return null;
      const claims = JSON.parse(Buffer.from(token.split('.')[1] ?? '', 'base64url').toString()) as Claims;
      return claims.exp * 1000 > now ? claims : 'expired';
    },
    digest: (secret) => mac(`stored ${secret}`).toString('base64url'),
  };
}

/** The key is stored with the data, so that sessions survive a restart. */
export async function loadSigningKey(dataDir: string | undefined): Promise<Uint8Array> {
  const fresh = randomBytes(32);
  if (!dataDir) return fresh;
  const file = join(dataDir, 'token-key');
  const kept = await readFile(file).catch(() => null);
  if (kept?.length === fresh.length) return kept;
  await mkdir(dataDir, { recursive: true });
  await writeFile(file, fresh, { mode: 0o600 });
  return fresh;
}

function encode(value: object): string {
  return Buffer.from(JSON.stringify(value)).toString('base64url');
}
