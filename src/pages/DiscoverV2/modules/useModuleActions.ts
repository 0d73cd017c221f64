import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { useLatest } from '@/lib/react/useLatest';
import {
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
  const currentProfileId = useLatest(profile?.id);
  const { snapshot, ensureBootstrap, replaceDiscoverPreferences } = useAppBootstrap();

  async function openMvModule(): Promise<void> {
    const known = snapshot ?? (await ensureBootstrap({ force: true }));
    if (isFeatureStrictlyEnabled(known?.featureAccessToggles ?? [], 'app_feature_04'))
      navigate('/ai-mv-video');
    else showPageToast(t('mv_coming_soon'));
  }

  function openModule(key: ModuleKey): void {
    const path = definitionOf(key).path?.(profile, profileStored);
    if (path) navigate(path);
    else void openMvModule();
  }

  async function togglePinnedModule(key: ModuleKey): Promise<void> {
    if (!profile) return;
    const before = snapshot?.discoverPreferences ?? [];
    const target = pinnedModuleKey(before) === key ? null : key;
    const show: typeof replaceDiscoverPreferences = (preferences) => {
      if (currentProfileId.current === profile.id) replaceDiscoverPreferences(preferences);
    };

    show(withPin(before, target));
    try {
      await setPinnedDiscoverModule(profile.id, target);
    } catch (error) {
      console.error('[DiscoverV2] Failed to update pinned module:', error);
      show(before);
      // The write has two steps, and the first may have gone through.
      await readDiscoverModulePreferences(profile.id).then(show, (failure) =>
        console.error('[DiscoverV2] Failed to restore pinned state:', failure),
      );
    }
  }

  return { openModule, togglePinnedModule: profileStored ? togglePinnedModule : undefined };
}
