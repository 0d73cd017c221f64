/*
 * Draws the head of a profile page from its props alone: cover, avatar, name, counters beside the
 * caller's actions, badges and bio. The profile may be null, and then the cover shows its
 * decoration, the avatar a glyph and the bio its default text. Both images are requested as
 * resized renders and cached under keys made from the profile's id.
 */
import type { ReactNode } from 'react';
import { LongText } from '@/components/controls/LongText';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { trimmedText } from '@/lib/values';
import { toStorageRenderImageUrl } from '@/services/api/storageUrls';
import { shortProfileId } from '@/services/social/profileDisplay';
import type { ProfileBadges } from './profileBadges';
import './ProfileHero.css';

interface ProfileCounter {
  /**
   * Also serves as the React key, so the labels within one row of counters must differ.
   */
  label: string;
  value: string | number;
  onClick?: () => void;
}

interface ProfileHeroProps {
  /**
   * The cover and the bio are typed as unknown, so they go through `trimmedText` before use.
   */
  profile: { id: string; avatar_url: string | null; cover_url?: unknown; bio?: unknown } | null;
  name: string;
  counters: readonly ProfileCounter[];
  badges: Pick<ProfileBadges, 'dayMasterLabel' | 'mbtiType' | 'zodiac'> & { title?: string };
  defaultBio: string;
  avatarLabel: string;
  onAvatarClick?: () => void;
  /** Shown beside the counters. */
  actions: ReactNode;
}

/**
 * Shared by the cover and the avatar, which stand at the top of the page and so shouldn't wait
 * behind other images.
 */
const FIRST_ON_SCREEN = { cacheMode: 'local-first', loading: 'eager', fetchPriority: 'high' } as const;

function Cover({ profile }: Pick<ProfileHeroProps, 'profile'>) {
  // The width is repeated in the cache key `cover-750`. Change both together, or an image cached
  // at the old size could be shown for the new one.
  const url = toStorageRenderImageUrl(trimmedText(profile?.cover_url) ?? '', { width: 750, quality: 70 });
  return (
    <div className="profile-hero-cover">
      {url ? (
        <CachedImage {...FIRST_ON_SCREEN} cacheKey={`profile:${profile?.id}:cover-750`} src={url} />
      ) : (
        <>
          <i />
          <i />
          <i />
          <i />
        </>
      )}
    </div>
  );
}

function Counter({ label, value, onClick }: ProfileCounter) {
  // Without a handler the counter is a plain div, so it takes no keyboard focus and isn't
  // announced as a button. The spread below then adds nothing.
  const Element = onClick ? 'button' : 'div';
  return (
    <Element className="profile-hero-counter" {...(onClick && { type: 'button', onClick })}>
      <strong>{value}</strong> {label}
    </Element>
  );
}

/**
 * A badge without a value is left out, but the list element itself is rendered even when it has no
 * entries.
 */
function Badges({ title, dayMasterLabel, mbtiType, zodiac }: ProfileHeroProps['badges']) {
  return (
    <ul className="profile-hero-badges">
      {title && <li>💫 {title}</li>}
      {dayMasterLabel && <li>☯ {dayMasterLabel}</li>}
      {mbtiType && <li>✦ {mbtiType}</li>}
      {zodiac && <li>{`${zodiac.i} ${zodiac.n}`}</li>}
    </ul>
  );
}

export function ProfileHero({
  profile,
  name,
  counters,
  badges,
  defaultBio,
  avatarLabel,
  onAvatarClick,
  actions,
}: ProfileHeroProps) {
  // As with the cover, the width is part of the cache key, here `avatar-200`.
  const avatarUrl = toStorageRenderImageUrl(profile?.avatar_url ?? '', { width: 200 });
  return (
    <header className="profile-hero">
      <Cover profile={profile} />
      <div className="profile-hero-identity">
        <button
          type="button"
          className="profile-hero-avatar"
          aria-label={avatarLabel}
          disabled={!onAvatarClick}
          onClick={onAvatarClick}
        >
          {avatarUrl ? (
            <CachedImage
              {...FIRST_ON_SCREEN}
              cacheKey={`profile:${profile?.id}:avatar-200`}
              src={avatarUrl}
            />
          ) : (
            '✦'
          )}
        </button>
        <div>
          <h1 className="profile-hero-name">{name}</h1>
          <p className="profile-hero-handle">ID {shortProfileId(profile?.id)}</p>
        </div>
      </div>
      <div className="profile-hero-figures">
        <div className="profile-hero-counters">
          {counters.map((counter) => (
            <Counter key={counter.label} {...counter} />
          ))}
        </div>
        {actions}
      </div>
      <Badges {...badges} />
      <p className="profile-hero-bio">
        <LongText text={trimmedText(profile?.bio) ?? defaultBio} firstLength={500} />
      </p>
    </header>
  );
}
