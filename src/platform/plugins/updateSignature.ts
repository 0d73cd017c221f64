import { registerPlugin } from '../bridge';

/**
 * Checks a publisher's signature natively. It holds the publisher keys itself and says which of them fitted, so
 * that a tampered bundle can't bring its own.
 */
export const updateSignature = registerPlugin<{
  verify(options: { manifest: string; signature: string }): Promise<{
    valid: boolean;
    algorithm: string;
    keyId: string;
  }>;
}>('VesaroAppUpdateSignature');
