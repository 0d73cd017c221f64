/*
 * Lists platform, channel, app version and web bundle of the running app, and offers a manual
 * update check. The version info is loaded here and turned into display text by `describeVersion`,
 * while the check itself belongs to the update state passed in. The rows stay empty while the info
 * is loading.
 */
import type { TFunction } from 'i18next';
import { useTranslation } from 'react-i18next';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { type AppVersionInfo, getAppVersionInfo } from '@/services/config/appUpdates/device';
import type { AppUpdate } from './useAppUpdate';

/**
 * Each entry is both a translation key under `sidebar.` and a key of the described values, so a
 * new row needs a translation and a value in both branches of `describeVersion`.
 */
const ROWS = ['platform', 'release_channel', 'app_version', 'web_bundle'] as const;
const PLATFORM_NAMES: Record<string, string> = { android: 'Android', ios: 'iOS' };
const STORE_NAMES: Record<string, string> = {
  google_play: 'Google Play',
  app_store: 'App Store',
  testflight: 'TestFlight',
};

function describeVersion(
  info: AppVersionInfo | null,
  t: TFunction<'common'>,
): Record<(typeof ROWS)[number], string> {
  // Null info is described as a plain browser, without any version numbers.
  if (!info) {
    return {
      platform: t('sidebar.web_browser'),
      release_channel: t('sidebar.browser_preview'),
      app_version: t('sidebar.web_runtime'),
      web_bundle: t('sidebar.web_builtin'),
    };
  }
  // An unknown channel is shown under its raw name. An empty one passes through here and gets the
  // default text further down.
  const channel =
    info.channel === 'china' ? t('sidebar.official_apk') : (STORE_NAMES[info.channel] ?? info.channel);
  // Strips one leading v of either case before adding its own, so `1.4.0`, `v1.4.0` and `V1.4.0`
  // all become `v1.4.0`.
  const version = info.version ? `v${info.version.replace(/^v/i, '')}` : t('sidebar.version_unknown');
  const build = info.build ? `build ${info.build}` : t('sidebar.build_unknown');
  return {
    platform: PLATFORM_NAMES[info.platform] ?? t('sidebar.other_platform'),
    release_channel: channel || t('sidebar.default_channel'),
    app_version: `${version} · ${build}`,
    web_bundle: info.webBundleVersion ? `Web ${info.webBundleVersion}` : t('sidebar.web_builtin'),
  };
}

export function VersionPanel({ update: { checking, check } }: { update: AppUpdate }) {
  const { t } = useTranslation('common');
  const { data: info, loading, reload } = useLatestLoad('version', getAppVersionInfo);
  const values = loading ? null : describeVersion(info ?? null, t);

  function checkNow(): void {
    // Both run side by side: the rows are read again while the check asks for an update, and
    // neither waits for the other.
    void reload({ silent: true });
    void check();
  }

  return (
    <>
      <dl className="dv2-about-rows">
        {ROWS.map((row) => (
          <div key={row}>
            <dt>{t(`sidebar.${row}`)}</dt>
            <dd>{values?.[row]}</dd>
          </div>
        ))}
      </dl>
      <button
        type="button"
        className="button button--primary button--wide"
        disabled={checking}
        onClick={checkNow}
      >
        {t(checking ? 'sidebar.checking_updates' : 'sidebar.check_updates')}
      </button>
    </>
  );
}
