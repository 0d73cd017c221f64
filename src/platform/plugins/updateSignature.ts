import { registerPlugin } from '../bridge';

/**
 * Checks a publisher's signature natively. The publisher keys are part of the native app, so that a tampered
 * bundle can't supply its own. The result names the key that matched.
 */
export const updateSignature = registerPlugin<{
  verify(options: { manifest: string; signature: string }): Promise<{
    valid: boolean;
    algorithm: string;
    keyId: string;
  }>;
}>('VesaroAppUpdateSignature');
