/*
 * Gives the page its two module actions, opening and pinning. A pin is shown at once through the
 * bootstrap state and then saved; if the server refuses it, the earlier preferences come back and
 * are then replaced by what the server has stored. Opening follows the path in the module's
 * definition, or asks a feature toggle when there is none.
 */
import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { useDebouncedSave } from '@/lib/react/useDebouncedSave';
import { useLatest } from '@/lib/react/useLatest';
import { userSignal } from '@/lib/state/userStore';
import { failureOf } from '@/services/api/failures';
import {
  type DiscoverModulePreference,
  readDiscoverModulePreferences,
  setPinnedDiscoverModule,
} from '@/services/config/discoverModules/preferences';
import { isFeatureStrictlyEnabled } from '@/services/config/featureToggles/rules';
import { useAuth } from '@/state/auth';
import { useAppBootstrap } from '@/state/bootstrap';
import { definitionOf, type ModuleKey } from './definitions';
import { pinnedModuleKey, withPin } from './moduleList';

export function useModuleActions(showPageToast: (message: string) => void) {
  const { t } = useTranslation('discover');
  const navigate = useNavigate();
  const { profile, profileStored } = useAuth();
  const profileId = profile?.id ?? '';
  // Holds the newest id, while `profileId` in the functions below is the one of their own render.
  // Comparing them keeps a late reply from overwriting another profile's preferences.
  const currentProfileId = useLatest(profileId);
  const { snapshot, ensureBootstrap, replaceDiscoverPreferences } = useAppBootstrap();

  // The rows to go back to when a save is refused.
  const savedPreferences = useRef<DiscoverModulePreference[]>([]);
  function restorePin(error: unknown): void {
    console.error('[DiscoverV2] Failed to update pinned module:', error);
    if (failureOf(error).kind !== 'refused') return;
    const show: typeof replaceDiscoverPreferences = (stored) => {
      if (currentProfileId.current === profileId) replaceDiscoverPreferences(stored);
    };
    // Shows the remembered rows without waiting for the read that follows.
    show(savedPreferences.current);
    // The write has two steps, and the first one may have succeeded.
    readDiscoverModulePreferences(profileId).then(show, (failure) =>
      console.error('[DiscoverV2] Failed to restore pinned state:', failure),
    );
  }
  // Each write has two steps, so two of them must not run side by side.
  const pinSave = useDebouncedSave<ModuleKey | null>(
    profileId,
    (target) => setPinnedDiscoverModule(profileId, target),
    0,
    () => ({
      isFinal: (error) => failureOf(error).kind === 'refused',
      onError: restorePin,
      signal: userSignal(),
    }),
  );

  async function openMvModule(): Promise<void> {
    // A tap may come before the snapshot is there, so it is loaded first. If there is still none,
    // the check gets an empty list.
    const known = snapshot ?? (await ensureBootstrap({ force: true }));
    if (isFeatureStrictlyEnabled(known?.featureAccessToggles ?? [], 'app_feature_04'))
      navigate('/ai-mv-video');
    else showPageToast(t('mv_coming_soon'));
  }

  function openModule(key: ModuleKey): void {
    // m8 has no `path`, so the optional call gives undefined and the toggle decides.
    const path = definitionOf(key).path?.(profile, profileStored);
    if (path) navigate(path);
    else void openMvModule();
  }

  function togglePinnedModule(key: ModuleKey): void {
    const preferences = snapshot?.discoverPreferences ?? [];
    // A tap on the module already pinned removes the pin.
    const target = pinnedModuleKey(preferences) === key ? null : key;
    // During a save the shown rows already hold an unconfirmed pin, so the remembered ones must
    // stay. If m2 and then m7 are pinned quickly, a refusal goes back to the rows from before m2.
    if (!['waiting', 'saving'].includes(pinSave.state().status)) savedPreferences.current = preferences;
    replaceDiscoverPreferences(withPin(preferences, target));
    pinSave.schedule(target);
  }

  // Without a stored profile there is no toggle function at all, which callers must allow for.
  return { openModule, togglePinnedModule: profileStored ? togglePinnedModule : undefined };
}
