import { useTranslation } from 'react-i18next';
import { ChoicePills } from '@/components/controls/ChoicePills/ChoicePills';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { toStorageRenderImageUrl } from '@/services/api/storageUrls';
import { profileDisplayName, profileTitle } from '@/services/social/profileDisplay';
import { useAuth } from '@/state/auth';
import type { Draft } from './draft';

const AVATAR_GLYPHS = ['✦', '☽', '◈', '✧'];

interface AuthorRowProps {
  draft: Draft;
  scopeLabel: string;
  onChange: (changes: Partial<Draft>) => void;
}

/** Who posts, where to, and who may see it. */
export function AuthorRow({ scopeLabel, ...visibility }: AuthorRowProps) {
  const { user, profile } = useAuth();
  const name = profileDisplayName(profile, user);

  return (
    <div className="compose-author">
      <span className="compose-avatar">
        {profile?.avatar_url ? (
          <CachedImage
            cacheKey={`profile:${profile.id}:avatar-96`}
            src={toStorageRenderImageUrl(profile.avatar_url, { width: 96 })}
            alt={name}
          />
        ) : (
          AVATAR_GLYPHS[name.charCodeAt(0) % AVATAR_GLYPHS.length]
        )}
      </span>
      <div className="compose-author-text">
        {name}
        <small>◎ {[scopeLabel, profileTitle(profile)].filter(Boolean).join(' · ')}</small>
      </div>
      <VisibilityChoice {...visibility} />
    </div>
  );
}

function VisibilityChoice({ draft, onChange }: Omit<AuthorRowProps, 'scopeLabel'>) {
  const { t } = useTranslation('social');
  const everybody = { id: 'public', label: t('vis_public') } as const;

  switch (draft.mode) {
    case 'circle':
      return (
        <ChoicePills
          choices={[
            { id: 'circle_only', label: t('vis_circle_only') },
            { id: 'public', label: t('vis_community_public') },
          ]}
          chosen={draft.circleVisibility}
          onChoose={(circleVisibility) => onChange({ circleVisibility })}
        />
      );
    case 'inspiration':
      return (
        <ChoicePills
          choices={[everybody, { id: 'private', label: t('vis_private') }]}
          chosen={draft.visibility}
          onChoose={(visibility) => onChange({ visibility })}
        />
      );
    case 'proposal':
      return (
        <ChoicePills
          choices={[everybody]}
          chosen="public"
          onChoose={(visibility) => onChange({ visibility })}
        />
      );
  }
}
