import { simulatePhoneShell } from '@testing/phoneShell';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const shell = simulatePhoneShell();
const { signInAsNewAccount, world } = await import('@testing/world');
const updates = {
  ...(await import('./apply')),
  ...(await import('./device')),
  ...(await import('./offers')),
  ...(await import('./publisherSignature')),
  ...(await import('./request')),
};
type WebUpdateInfo = import('./offers').WebUpdateInfo;

const appIs = (version: string, build: unknown) => shell.answer('App.getInfo', { gives: { version, build } });
const bundleIs = (id: string, version: string) =>
  shell.answer('CapacitorUpdater.current', { gives: { bundle: { id, version } } });

const base64Bytes = (text: string) => Uint8Array.from(atob(text), (char) => char.charCodeAt(0));

/** Simulates the phone's native verifier, which has the publisher's key and really checks the signature. */
async function givePhoneTheKey() {
  const {
    spki,
    algorithm,
    key_id: keyId,
  } = await (await fetch(`${world.origin}/api/app/publisher-key`)).json();
  const curve = { name: 'ECDSA', namedCurve: 'P-256' };
  const key = await crypto.subtle.importKey('spki', base64Bytes(spki), curve, false, ['verify']);
  shell.answer('VesaroAppUpdateSignature.verify', {
    gives: async ({ manifest, signature }: { manifest: string; signature: string }) => ({
      valid: await crypto.subtle.verify(
        { name: 'ECDSA', hash: 'SHA-256' },
        key,
        base64Bytes(signature),
        new TextEncoder().encode(manifest),
      ),
      algorithm,
      keyId,
    }),
  });
}

beforeEach(async () => {
  appIs('1.4.0', '140');
  bundleIs('old', '1.3.9');
  await signInAsNewAccount();
  await givePhoneTheKey();
});
afterEach(async () => {
  vi.useRealTimers();
  await world.clearFaults();
});

test('an outdated app is offered the new one, without a request for the bundle', async () => {
  appIs('1.3.0', 130);
  await world.forgetCalls();
  const offer = await updates.checkAppUpdate({ requireAuthentication: true });
  expect(offer).toMatchObject({
    kind: 'native',
    force: false,
    title: '发现新版本',
    latestVersion: '1.4.0',
    latestBuild: 140,
    downloadUrl: `${world.origin}/download/`,
  });
  const paths = (await world.calls()).map(({ path }) => path);
  expect(paths).toEqual([
    '/api/app/version?platform=android&channel=official&version_code=130&version_name=1.3.0',
  ]);
  if (offer?.kind === 'native') await updates.openNativeUpdate(offer);
  expect(shell.calls('Browser.open')).toEqual([{ url: `${world.origin}/download/` }]);
});

test('a signed bundle is downloaded with its checksum and switched to', async () => {
  const offer = await updates.checkAppUpdate({ requireAuthentication: true });
  expect(offer).toMatchObject({ kind: 'web', latestVersion: '1.4.0', message: '页面更新，无需重新安装。' });
  await updates.applyWebBundleUpdate(offer!);
  const [download] = shell.calls('CapacitorUpdater.download');
  expect(download).toEqual({ version: '1.4.0', url: offer!.downloadUrl, checksum: offer!.sha256 });
  const archive = await (await fetch(offer!.downloadUrl!)).arrayBuffer();
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', archive));
  expect([...digest].map((byte) => byte.toString(16).padStart(2, '0')).join('')).toBe(offer!.sha256);
  expect(shell.calls('CapacitorUpdater.set')).toHaveLength(1);

  bundleIs('new', '1.4.0');
  expect(await updates.checkAppUpdate()).toBeNull();
});

/** An offer as the server would make it, signed by a publisher whose key the phone trusts. */
async function signedOffer(changes: {
  manifest?: Record<string, unknown>;
  /** A text that is signed instead of the manifest. */
  signed?: string;
  offer?: Partial<WebUpdateInfo>;
}): Promise<WebUpdateInfo> {
  const curve = { name: 'ECDSA', namedCurve: 'P-256' };
  const { privateKey, publicKey } = await crypto.subtle.generateKey(curve, true, ['sign', 'verify']);
  const rule = { name: 'ECDSA', hash: 'SHA-256' };
  shell.answer('VesaroAppUpdateSignature.verify', {
    gives: async ({ manifest, signature }: { manifest: string; signature: string }) => ({
      valid: await crypto.subtle.verify(
        rule,
        publicKey,
        base64Bytes(signature),
        new TextEncoder().encode(manifest),
      ),
      algorithm: 'ECDSA_P256_SHA256',
      keyId: 'k1',
    }),
  });
  const whole = JSON.stringify({
    schema_version: 1,
    artifact_kind: 'web-bundle',
    algorithm: 'ECDSA_P256_SHA256',
    key_id: 'k1',
    platform: 'android',
    channel: 'official',
    bundle_version: '1.4.0',
    audience: null,
    force_update: false,
    rollout_percent: null,
    min_native_build: null,
    max_native_build: null,
    sha256: 'ab'.repeat(32),
    file_size: 10,
    issued_at: fromNow(-60),
    expires_at: fromNow(3600),
    ...changes.manifest,
  });
  const manifest = changes.signed ?? whole;
  const signature = await crypto.subtle.sign(rule, privateKey, new TextEncoder().encode(manifest));
  return {
    kind: 'web',
    channel: 'official',
    force: false,
    title: '',
    message: '',
    latestVersion: '1.4.0',
    downloadUrl: 'https://example.invalid/bundle',
    fileSize: 10,
    sha256: ` ${'AB'.repeat(32)}`,
    targetPlatform: 'android',
    targetChannel: 'official',
    audience: null,
    minNativeBuild: null,
    maxNativeBuild: null,
    rolloutPercent: null,
    publisherManifest: manifest,
    publisherSignature: btoa(String.fromCharCode(...new Uint8Array(signature))),
    publisherKeyId: 'k1',
    publisherAlgorithm: 'ECDSA_P256_SHA256',
    ...changes.offer,
  };
}

const fromNow = (seconds: number) => new Date(Date.now() + seconds * 1000).toISOString();
const both = (field: string, offerField: keyof WebUpdateInfo, value: unknown) => ({
  manifest: { [field]: value },
  offer: { [offerField]: value },
});

test.each<[string, Parameters<typeof signedOffer>[0], string | null]>([
  ['all in order, checksum in capitals', {}, null],
  ['no checksum', { offer: { sha256: 'ab' } }, 'missing_checksum'],
  ['no signature', { offer: { publisherSignature: null } }, 'missing_publisher_signature'],
  ['another algorithm', { offer: { publisherAlgorithm: 'RSA' } }, 'missing_publisher_signature'],
  ['a changed manifest', { offer: { publisherManifest: '{}' } }, 'invalid_publisher_signature'],
  ['another key', { offer: { publisherKeyId: 'k2' } }, 'invalid_publisher_signature'],
  ['a manifest that is no JSON', { signed: 'v1.4.0' }, 'invalid_publisher_manifest'],
  ['another kind', { manifest: { artifact_kind: 'apk' } }, 'publisher_manifest_identity_mismatch'],
  ['another version', { manifest: { bundle_version: '1.3.0' } }, 'publisher_manifest_response_mismatch'],
  ['another checksum', { manifest: { sha256: 'cd'.repeat(32) } }, 'publisher_manifest_response_mismatch'],
  ['a dropped bound', { manifest: { min_native_build: 1 } }, 'publisher_manifest_response_mismatch'],
  ['a foreign channel', both('channel', 'targetChannel', 'china'), 'publisher_manifest_response_mismatch'],
  ['any platform', both('platform', 'targetPlatform', 'all'), null],
  ['issued in 4 minutes', { manifest: { issued_at: fromNow(240) } }, null],
  ['issued in 6 minutes', { manifest: { issued_at: fromNow(360) } }, 'publisher_signature_expired'],
  [
    'a time with an offset',
    { manifest: { issued_at: '2026-01-01T00:00:00+00:00' } },
    'publisher_signature_expired',
  ],
  ['over', { manifest: { expires_at: fromNow(-1) } }, 'publisher_signature_expired'],
  ['a newer app needed', both('min_native_build', 'minNativeBuild', 141), 'native_build_out_of_range'],
  ['fits the app', both('min_native_build', 'minNativeBuild', 140), null],
  ['an older app needed', both('max_native_build', 'maxNativeBuild', 139), 'native_build_out_of_range'],
  [
    'as old as the running one',
    both('bundle_version', 'latestVersion', '1.3.9.0'),
    'bundle_version_not_monotonic',
  ],
])('an offer with %s', async (_, changes, code) => {
  const before = shell.calls('CapacitorUpdater.download').length;
  const applied = updates.applyWebBundleUpdate(await signedOffer(changes));
  if (code) await expect(applied).rejects.toThrow(new Error(`app_update_${code}`));
  else await applied;
  expect(shell.calls('CapacitorUpdater.download')).toHaveLength(code ? before : before + 1);
});

test('a phone without the signature check takes no bundle', async () => {
  const offer = await signedOffer({});
  const { androidBridge } = window as { androidBridge?: object };
  Object.assign(window, { androidBridge: undefined, webkit: { messageHandlers: { bridge: {} } } });
  try {
    await expect(updates.applyWebBundleUpdate(offer)).rejects.toThrow('signature_platform_unsupported');
  } finally {
    Object.assign(window, { androidBridge, webkit: undefined });
  }
});

test('the shipped bundle accepts any version; an app without a build number accepts no limited one', async () => {
  bundleIs('builtin', '9.0.0');
  await updates.applyWebBundleUpdate(await signedOffer({}));
  appIs('1.4.0', 'dev');
  const bound = updates.applyWebBundleUpdate(
    await signedOffer(both('min_native_build', 'minNativeBuild', 1)),
  );
  await expect(bound).rejects.toThrow('app_update_native_build_out_of_range');
});

test.each([
  [
    'answers as to a visitor',
    { status: 200, body: { request_authenticated: false } },
    'app_update_auth_required',
  ],
  ['refuses the token', { status: 401 }, 'app_update_401'],
  ['is down', { status: 503 }, 'app_update_503'],
])('a server that %s fails the check after at most one refresh', async (_, fault, code) => {
  await world.addFault({ path: '/api/app/version', ...fault });
  await world.forgetCalls();
  await expect(updates.checkAppUpdate({ requireAuthentication: true })).rejects.toThrow(code);
  const paths = (await world.calls()).map(({ path }) => path.split('?')[0]);
  const refreshed = ['/api/app/version', '/auth/v1/token', '/api/app/version'];
  expect(paths).toEqual(fault.status === 503 ? ['/api/app/version'] : refreshed);
});

test("testers see an error when the server doesn't recognise them", async () => {
  await expect(
    updates.checkAppUpdate({ requireAuthentication: true, requireInternalAudience: true }),
  ).rejects.toThrow(updates.APP_UPDATE_INTERNAL_ACCESS_MISSING);
});

test("the phone maker's market opens, else its page in the browser", async () => {
  const offer = {
    kind: 'native',
    channel: 'xiaomi',
    storeUrl: 'market://details',
    storeWebUrl: 'https://store.invalid/',
    downloadUrl: 'https://example.invalid/app',
  } as import('./offers').NativeUpdateInfo;
  shell.answer('VesaroMarket.open', {});
  await updates.openNativeUpdate(offer);
  expect(shell.calls('VesaroMarket.open')).toEqual([
    { url: 'market://details', fallbackUrl: 'https://store.invalid/' },
  ]);
  shell.answer('VesaroMarket.open', { refuses: 'no market' });
  await updates.openNativeUpdate(offer);
  expect(shell.calls('Browser.open').at(-1)).toEqual({ url: 'https://store.invalid/' });
  await expect(updates.openNativeUpdate({ ...offer, storeWebUrl: null })).rejects.toThrow('no market');
});

test('the running versions are returned, even if the plugins fail', async () => {
  expect(await updates.getAppVersionInfo()).toEqual({
    platform: 'android',
    channel: 'official',
    version: '1.4.0',
    build: '140',
    webBundleVersion: '1.3.9',
    webBundleId: 'old',
  });
  for (const call of ['App.getInfo', 'CapacitorUpdater.current', 'CapacitorUpdater.notifyAppReady'])
    shell.answer(call, { refuses: 'broken' });
  const unknown = { version: null, build: null, webBundleVersion: null, webBundleId: null };
  expect(await updates.getAppVersionInfo()).toMatchObject(unknown);
  await updates.markAppReady();
  expect(shell.calls('CapacitorUpdater.notifyAppReady')).toHaveLength(1);
});

test("a captive portal's page does not read as being up to date", async () => {
  await world.addFault({ path: '/api/app/version', status: 200, body: '<html>Room number?</html>' });
  await expect(updates.checkAppUpdate()).rejects.toThrow('app_update_invalid_reply');
});
