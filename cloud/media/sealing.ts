import { createCipheriv, createDecipheriv } from 'node:crypto';
import type { TokenSigner } from '../auth/tokens';
import { HttpError } from '../contract';
import { LOCAL_ORIGIN } from '../origin';

const CIPHER = 'aes-256-gcm';
const IV_BYTES = 12;
const TAG_BYTES = 16;

/** A generated medium's path and query. The limit keeps the search through long texts short. */
export const generatedMedium = /(\/media\/(?:images|clips|tunes)\/[\w/.-]{1,1000})\?([^\s"\\]+)/g;
const sourceParts = ['reference', 'lead', 'place', 'cuts', 'recording'];
const namesSources = new RegExp(String.raw`\b(?:${sourceParts.join('|')})=`);

/**
 * Whether a URL names what its medium is made from. The services store such URLs, but never send them, and take none
 * from outside: whoever knew a private photo's URL could have it drawn again just as it is.
 */
export function isUnsealed(url: string): boolean {
  const { searchParams } = new URL(url, LOCAL_ORIGIN);
  return sourceParts.some((part) => searchParams.has(part));
}

/**
 * Hides what a medium is made from, which may be private, in its URL. A sealed URL gives the same medium, and its seal
 * is valid for no other one.
 */
export interface MediaSealer {
  /** Seals all URLs in a text. The same URL always looks the same, so that browsers can cache it. */
  seal(text: string): string;
  /** The query of a medium's URL, sealed or not. */
  queryOf(url: string): URLSearchParams;
}

export function createMediaSealer(signer: TokenSigner): MediaSealer {
  const hash = (text: string) => Buffer.from(signer.digest(text), 'base64url');
  const key = hash('media');

  function sealQuery(path: string, query: string): string {
    const iv = hash(`${path}?${query}`).subarray(0, IV_BYTES);
    const cipher = createCipheriv(CIPHER, key, iv).setAAD(Buffer.from(path));
    const sealed = [iv, cipher.update(query), cipher.final(), cipher.getAuthTag()];
    return Buffer.concat(sealed).toString('base64url');
  }

  function openQuery(path: string, sealed: string): string {
    const bytes = Buffer.from(sealed, 'base64url');
    try {
      const decipher = createDecipheriv(CIPHER, key, bytes.subarray(0, IV_BYTES), {
        authTagLength: TAG_BYTES,
      })
        .setAAD(Buffer.from(path))
        .setAuthTag(bytes.subarray(-TAG_BYTES));
      return (
        decipher.update(bytes.subarray(IV_BYTES, -TAG_BYTES), undefined, 'utf8') + decipher.final('utf8')
      );
    } catch {
      throw new HttpError(404, '文件不存在');
    }
  }

  return {
    seal: (text) =>
      text.replace(generatedMedium, (url, path, query) =>
        namesSources.test(query) ? `${path}?sealed=${sealQuery(path, query)}` : url,
      ),
    queryOf(url) {
      const { pathname, searchParams } = new URL(url);
      const sealed = searchParams.get('sealed');
      return sealed ? new URLSearchParams(openQuery(pathname, sealed)) : searchParams;
    },
  };
}
