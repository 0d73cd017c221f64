/*
 * Checks a web bundle offer in a fixed order and throws at the first condition that fails;
 * returning normally means that all of them hold. The plugin first verifies the signature over the
 * manifest's raw text, and only then is that text parsed. Its fields are compared with the offer,
 * the device, the clock and the running bundle. The error codes differ from step to step, so a
 * message shows where an offer failed.
 */
import { isRecord, type JsonRecord, parseJson } from '@/lib/values';
import { compareVersions } from '@/lib/versions';
import { isNativeAndroid } from '@/platform/bridge';
import { updateSignature } from '@/platform/plugins/updateSignature';
import { getCurrentWebBundle, getNativeAppInfo, type NativeAppInfo } from './device';
import { parseBuildNumber, type WebUpdateInfo } from './offers';

const PUBLISHER_ALGORITHM = 'ECDSA_P256_SHA256';
/**
 * Five minutes of tolerance for a device clock that runs behind; it applies to the issue time
 * only.
 */
const CLOCK_SKEW_MS = 300_000;

/**
 * The assertion also narrows types: after the null checks below, the compiler treats the manifest,
 * signature and key id as strings.
 */
function demand(holds: boolean, code: string): asserts holds {
  if (!holds) throw new Error(`app_update_${code}`);
}

/**
 * Verifies that the publisher has signed exactly this offer, for this device and the current time. The offer
 * comes from a server that could be compromised; the publisher's private key isn't stored there.
 */
export async function verifyPublisherSignature(offer: WebUpdateInfo): Promise<void> {
  demand(isNativeAndroid(), 'signature_platform_unsupported');
  const { publisherManifest, publisherSignature, publisherKeyId } = offer;
  demand(
    publisherManifest !== null &&
      publisherSignature !== null &&
      publisherKeyId !== null &&
      offer.publisherAlgorithm === PUBLISHER_ALGORITHM,
    'missing_publisher_signature',
  );
  // A rejected call is logged and leaves the verdict undefined, so it fails the next demand just
  // as an invalid signature does.
  const verdict = await updateSignature
    .verify({ manifest: publisherManifest, signature: publisherSignature })
    .catch((error) => console.error('[AppUpdate] signature check failed:', error));
  demand(
    verdict?.valid === true && verdict.algorithm === PUBLISHER_ALGORITHM && verdict.keyId === publisherKeyId,
    'invalid_publisher_signature',
  );

  const parsed = parseJson(publisherManifest);
  demand(parsed !== undefined, 'invalid_publisher_manifest');
  // Valid JSON that is no record, such as 1, becomes an empty manifest and fails the identity
  // check.
  const manifest = isRecord(parsed) ? parsed : {};
  demand(
    manifest.schema_version === 1 &&
      manifest.artifact_kind === 'web-bundle' &&
      manifest.algorithm === PUBLISHER_ALGORITHM &&
      manifest.key_id === publisherKeyId,
    'publisher_manifest_identity_mismatch',
  );

  const native = await getNativeAppInfo();
  demand(native?.platform === 'android', 'native_version_unavailable');
  demand(describes(manifest, offer, native), 'publisher_manifest_response_mismatch');
  demand(isWithinValidity(manifest, Date.now()), 'publisher_signature_expired');
  demand(takesBuild(manifest, parseBuildNumber(native.build)), 'native_build_out_of_range');
  const running = await getCurrentWebBundle();
  // With 1.4.0 running, an offer of 1.4.0 is refused just like an older one. The shipped bundle
  // has no version to compare with.
  demand(
    running.version === null || compareVersions(offer.latestVersion, running.version) > 0,
    'bundle_version_not_monotonic',
  );
}

function describes(manifest: JsonRecord, offer: WebUpdateInfo, device: NativeAppInfo): boolean {
  const expected: JsonRecord = {
    platform: offer.targetPlatform,
    channel: offer.targetChannel,
    bundle_version: offer.latestVersion,
    audience: offer.audience,
    force_update: offer.force,
    rollout_percent: offer.rolloutPercent,
    min_native_build: offer.minNativeBuild,
    max_native_build: offer.maxNativeBuild,
    file_size: offer.fileSize,
  };
  // A field absent from the manifest is undefined and doesn't equal the offer's null, so the
  // manifest must state null explicitly. Hashes are compared without regard to case, and an offer
  // without one fails. A manifest for "all" platforms or the "official" channel also fits devices
  // with another value.
  return (
    Object.entries(expected).every(([field, value]) => manifest[field] === value) &&
    typeof manifest.sha256 === 'string' &&
    manifest.sha256.toLowerCase() === offer.sha256?.trim().toLowerCase() &&
    (manifest.platform === device.platform || manifest.platform === 'all') &&
    (manifest.channel === device.channel || manifest.channel === 'official')
  );
}

/** Milliseconds of a UTC time; NaN for anything else. */
const utcTime = (value: unknown): number =>
  typeof value === 'string' && value.endsWith('Z') ? Date.parse(value) : Number.NaN;

/**
 * An unreadable time is NaN, and every comparison with NaN is false, so it fails. A manifest
 * issued four minutes ahead of the device's clock passes, one issued six minutes ahead doesn't.
 */
function isWithinValidity({ issued_at, expires_at }: JsonRecord, now: number): boolean {
  const issued = utcTime(issued_at);
  const expires = utcTime(expires_at);
  return issued <= now + CLOCK_SKEW_MS && expires > issued && expires > now;
}

/** The manifest repeats the offer's limits, which have already been checked to be numbers or null. */
function takesBuild({ min_native_build: min, max_native_build: max }: JsonRecord, build: number | null) {
  // An unknown build passes only if neither limit is set. With a minimum of 100 and no maximum,
  // build 100 passes and 99 doesn't.
  return (
    (min === null || (build !== null && build >= Number(min))) &&
    (max === null || (build !== null && build <= Number(max)))
  );
}
