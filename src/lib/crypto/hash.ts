import { toHex } from './hex';

/** SHA-256 as 64 lower-case hexadecimal digits, also where the platform has no digest (pages without TLS). */
export const sha256Text = (text: string): Promise<string> => sha256Bytes(new TextEncoder().encode(text));

export const sha256Blob = async (blob: Blob): Promise<string> =>
  sha256Bytes(new Uint8Array(await blob.arrayBuffer()));

let toldFallback = false;

async function sha256Bytes(bytes: Uint8Array<ArrayBuffer>): Promise<string> {
  let reason: unknown = 'no platform digest';
  if (globalThis.crypto?.subtle) {
    try {
      return toHex(new Uint8Array(await crypto.subtle.digest('SHA-256', bytes)));
    } catch (error) {
      reason = error;
    }
  }
  if (!toldFallback) {
    toldFallback = true;
    console.info('[hash] SHA-256 is computed without the platform:', reason);
  }
  return toHex(computeSha256(bytes));
}

type Eight = [number, number, number, number, number, number, number, number];

/** The standard's constants: the first 32 bits of the fractions of the primes' roots. */
function rootsOfPrimes() {
  const primes: number[] = [];
  for (let n = 2; primes.length < 64; n++) if (primes.every((prime) => n % prime !== 0)) primes.push(n);
  const fraction = (root: number) => ((root % 1) * 2 ** 32) | 0;
  return {
    square: Int32Array.from(primes.slice(0, 8), (prime) => fraction(Math.sqrt(prime))),
    cube: Int32Array.from(primes, (prime) => fraction(Math.cbrt(prime))),
  };
}

const rotate = (word: number, by: number): number => (word >>> by) | (word << (32 - by));

export function computeSha256(bytes: Uint8Array): Uint8Array {
  const { square: state, cube: constants } = rootsOfPrimes();

  // The message, a single 1 bit, zeros, and the length in bits fill whole blocks of 64 bytes.
  const padded = new Uint8Array(Math.ceil((bytes.length + 9) / 64) * 64);
  padded.set(bytes);
  padded[bytes.length] = 0x80;
  const view = new DataView(padded.buffer);
  view.setBigUint64(padded.length - 8, BigInt(bytes.length) * 8n);

  const words = new Int32Array(64);
  for (let block = 0; block < padded.length; block += 64) {
    for (let i = 0; i < 16; i++) words[i] = view.getInt32(block + i * 4);
    for (let i = 16; i < 64; i++) {
      const near = words[i - 2]!;
      const far = words[i - 15]!;
      const mixedFar = rotate(far, 7) ^ rotate(far, 18) ^ (far >>> 3);
      const mixedNear = rotate(near, 17) ^ rotate(near, 19) ^ (near >>> 10);
      words[i] = words[i - 16]! + mixedFar + words[i - 7]! + mixedNear;
    }

    let [a, b, c, d, e, f, g, h] = [...state] as Eight;
    for (let i = 0; i < 64; i++) {
      const choice = (e & f) ^ (~e & g);
      const majority = (a & b) ^ (a & c) ^ (b & c);
      const first =
        (h + (rotate(e, 6) ^ rotate(e, 11) ^ rotate(e, 25)) + choice + constants[i]! + words[i]!) | 0;
      const second = ((rotate(a, 2) ^ rotate(a, 13) ^ rotate(a, 22)) + majority) | 0;
      [h, g, f, e, d, c, b, a] = [g, f, e, (d + first) | 0, c, b, a, (first + second) | 0];
    }
    for (const [i, word] of [a, b, c, d, e, f, g, h].entries()) state[i]! += word;
  }

  const digest = new DataView(new ArrayBuffer(32));
  for (const [i, word] of state.entries()) digest.setInt32(i * 4, word);
  return new Uint8Array(digest.buffer);
}
