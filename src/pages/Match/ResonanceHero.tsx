import { useTranslation } from 'react-i18next';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { normalizeStorageUrl, toStorageRenderImageUrl } from '@/services/api/storageUrls';
import { useAuth } from '@/state/auth';
import './ResonanceHero.css';

export function ResonanceHero({ onInvite }: { onInvite: () => void }) {
  const { t } = useTranslation('match');
  const { profile } = useAuth();

  return (
    <header className="match-resonance-hero fi fi1">
      <div className="match-orb-user" aria-hidden="true">
        {profile?.avatar_url ? (
          <CachedImage
            cacheKey={`profile:${profile.id}:avatar-200`}
            src={toStorageRenderImageUrl(normalizeStorageUrl(profile.avatar_url), {
              width: 200,
            })}
          />
        ) : (
          '✦'
        )}
      </div>
      <div className="match-orb-bridge">
        <i />
        <i />
        <i />
      </div>
      <button
        type="button"
        className="match-orb-ghost"
        aria-label={t('modal_title_general')}
        onClick={onInvite}
      >
        +
      </button>
      <p>{t('hero_subtitle')}</p>
    </header>
  );
}
