/*
 * Holds the update on offer and the progress of checking and applying it. A check runs some
 * seconds after mounting and again after a change of tier, or at once on demand; what it finds
 * becomes the offer that the dialog shows. From there `apply` starts the update and `postpone`
 * drops the offer, ends a running web update and remembers the choice for the browser session.
 */
import { useEffect, useRef, useState } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import { readText, writeText } from '@/lib/storage/storedRecord';
import { applyWebBundleUpdate, openNativeUpdate } from '@/services/config/appUpdates/apply';
import { type AppUpdateInfo, checkAppUpdate } from '@/services/config/appUpdates/offers';
import {
  APP_UPDATE_AUTH_REQUIRED,
  APP_UPDATE_INTERNAL_ACCESS_MISSING,
} from '@/services/config/appUpdates/request';
import { useAuth } from '@/state/auth';

const AUTOMATIC_CHECK_AFTER_MS = 5000;

/**
 * A function, so that the storage isn't touched while the module loads.
 */
const session = () => sessionStorage;
/**
 * Kind and version are part of the key, so postponing one version doesn't silence the next.
 */
const postponementKey = ({ kind, latestVersion }: AppUpdateInfo) =>
  `vesaro_update_later_${kind}_${latestVersion}`;
const shouldOfferUpdate = (offer: AppUpdateInfo) =>
  offer.force || readText(postponementKey(offer), session) !== '1';

/**
 * The request codes arrive as the message of the error; whatever else is thrown gets the general
 * text.
 */
function checkFailureText(error: unknown): string {
  const code = error instanceof Error ? error.message : '';
  if (code === APP_UPDATE_AUTH_REQUIRED) return '登录状态已失效，请重新登录后检查';
  return code === APP_UPDATE_INTERNAL_ACCESS_MISSING
    ? '当前账号未被识别为内部人员'
    : '版本检测失败，请稍后重试';
}

/** Checks for updates, soon after mounting and on demand. Only a manual check reports that there is none. */
export function useAppUpdate(showToast: (message: string) => void) {
  const tier = useAuth().profile?.tier;
  const [offer, setOffer] = useState<AppUpdateInfo | null>(null);
  const [checking, setChecking] = useState(false);
  const [applying, setApplying] = useState(false);
  /** Ends the running update when it is postponed. */
  const running = useRef<AbortController | null>(null);

  async function runUpdateCheck({ manual }: { manual: boolean }): Promise<void> {
    setChecking(true);
    try {
      const found = await checkAppUpdate({
        requireAuthentication: true,
        requireInternalAudience: tier === 'internal',
      });
      // A manual check shows an offer even if it was postponed before.
      if (found && (manual || shouldOfferUpdate(found))) setOffer(found);
      else if (manual) showToast('已是最新版本');
    } catch (error) {
      console.error('[DiscoverV2] update check failed:', error);
      if (manual) showToast(checkFailureText(error));
    } finally {
      setChecking(false);
    }
  }

  const latestCheck = useLatest(runUpdateCheck);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another tier may be offered another update.
  useEffect(() => {
    const timer = setTimeout(() => latestCheck.current({ manual: false }), AUTOMATIC_CHECK_AFTER_MS);
    // A change of tier within the delay restarts the wait instead of adding a second check.
    return () => clearTimeout(timer);
  }, [tier, latestCheck]);

  function postpone(): void {
    if (!offer || offer.force) return;
    running.current?.abort();
    // Reset here because the aborted run may no longer be the current one when it ends.
    setApplying(false);
    writeText(postponementKey(offer), '1', session);
    setOffer(null);
  }

  async function apply(): Promise<void> {
    if (!offer) return;
    const run = new AbortController();
    const { signal } = run;
    running.current = run;
    setApplying(true);
    try {
      if (offer.kind === 'web') {
        await applyWebBundleUpdate(offer, signal);
      } else {
        // Takes no signal, so postponing can't stop it. A forced offer stays open after the native
        // update was opened.
        await openNativeUpdate(offer);
        if (!offer.force) setOffer(null);
      }
    } catch (error) {
      console.error('[DiscoverV2] apply update failed:', error);
      // An abort comes from postponing, which is no failure worth a message.
      if (!signal.aborted) showToast('更新启动失败，请稍后重试');
    } finally {
      // An older run that ends late must not clear the flag of a newer one.
      if (running.current === run) setApplying(false);
    }
  }

  return { offer, checking, applying, check: () => runUpdateCheck({ manual: true }), postpone, apply };
}

export type AppUpdate = ReturnType<typeof useAppUpdate>;
