import { createHash, generateKeyPairSync, sign } from 'node:crypto';

const ALGORITHM = 'ECDSA_P256_SHA256';

/** The contents of a signed manifest of a web bundle, besides the signer and the time. */
export interface BundleManifest {
  platform: string;
  channel: string;
  bundle_version: string;
  audience: string;
  force_update: boolean;
  rollout_percent: number;
  min_native_build: number | null;
  max_native_build: number | null;
  sha256: string;
  file_size: number;
}

/** Signs web bundles with its own key, which is generated at every start. */
export function createPublisher() {
  const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' });
  const spki = publicKey.export({ type: 'spki', format: 'der' });
  const keyId = `local-${createHash('sha256').update(spki).digest('hex').slice(0, 16)}`;
  return {
    publicKey: { key_id: keyId, algorithm: ALGORITHM, spki: spki.toString('base64') },

    sign(facts: BundleManifest, now: number) {
      const manifest = JSON.stringify({
        schema_version: 1,
        artifact_kind: 'web-bundle',
        algorithm: ALGORITHM,
        key_id: keyId,
        ...facts,
        issued_at: new Date(now).toISOString(),
        expires_at: new Date(now + 24 * 3600_000).toISOString(),
      });
      const signature = sign('sha256', Buffer.from(manifest), { key: privateKey, dsaEncoding: 'ieee-p1363' });
      return {
        publisher_manifest: manifest,
        publisher_signature: signature.toString('base64'),
        publisher_key_id: keyId,
        publisher_algorithm: ALGORITHM,
      };
    },
  };
}
