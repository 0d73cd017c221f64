import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useParams } from 'react-router';
import { CornerBackButton } from '@/components/controls/CornerButton/CornerButton';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { BouncingDots } from '@/components/layout/BouncingDots/BouncingDots';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { ProfileHero } from '@/features/profile/ProfileHero';
import { useProfileBadges } from '@/features/profile/useProfileBadges';
import { useSocialStats } from '@/features/profile/useSocialStats';
import { classNames } from '@/lib/dom/classNames';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useOnWake } from '@/lib/react/useOnWake';
import { normalizeStorageUrl } from '@/services/api/storageUrls';
import { profileDisplayName, profileTitle } from '@/services/social/profileDisplay';
import { fetchPublicProfile } from '@/services/social/publicProfiles';
import { useAuth } from '@/state/auth';
import { UserTabs } from './UserTabs';
import { useRelationship } from './useRelationship';
import { type UserTab, useUserContent } from './useUserContent';
import './UserProfile.css';

function RelationshipButtons(relationship: ReturnType<typeof useRelationship>) {
  const { t } = useTranslation('social');
  const { isFollowing, isFollowBusy, isMessageBusy, toggleFollow, startChat } = relationship;
  return (
    <div className="user-profile-actions">
      <button
        type="button"
        className={classNames('button button--small', !isFollowing && 'button--primary')}
        disabled={isFollowBusy}
        aria-label={t(isFollowing ? 'btn_following' : 'btn_follow')}
        onClick={toggleFollow}
      >
        {isFollowBusy ? '…' : t(isFollowing ? 'btn_following' : 'btn_follow')}
      </button>
      <button type="button" className="button button--small" disabled={isMessageBusy} onClick={startChat}>
        {isMessageBusy ? '…' : t('btn_dm')}
      </button>
    </div>
  );
}

function UserPage({ userId }: { userId: string }) {
  const { t } = useTranslation('social');
  const viewerId = useAuth().profile?.id ?? null;
  const isOwnPage = viewerId === userId;
  const [tab, setTab] = useState<UserTab>('works');
  const [isAvatarOpen, setAvatarOpen] = useState(false);

  const {
    data: profile = null,
    loading,
    error,
    reload: reloadProfile,
  } = useLatestLoad(userId, () => fetchPublicProfile(userId));
  const author = { name: profileDisplayName(profile), avatarUrl: profile?.avatar_url ?? null };
  const badges = useProfileBadges(profile);
  const content = useUserContent(userId, tab, author);
  const { stats, reload: reloadStats, addToCounter } = useSocialStats(userId);
  const relationship = useRelationship(userId, isOwnPage ? null : viewerId, (change) =>
    addToCounter('followers_count', change),
  );

  useOnWake(['visible'], () => Promise.all([content.reload(), reloadStats()]));

  if (loading) return <BouncingDots label={t('loading_content')} />;
  if (error && !profile) return <LoadFailed onRetry={reloadProfile} />;
  if (!profile)
    return (
      <GlyphNotice glyph="✦" role="status">
        {t('user_not_found')}
      </GlyphNotice>
    );
  return (
    <>
      <ProfileHero
        profile={profile}
        name={author.name}
        counters={[
          {
            label: t('stat_works'),
            value: content.works.isRead
              ? `${content.works.rows.length}${content.works.hasMore ? '+' : ''}`
              : '-',
          },
          { label: t('stat_following'), value: stats?.following_count ?? '-' },
          { label: t('stat_followers'), value: stats?.followers_count ?? '-' },
          { label: t('stat_likes_received'), value: stats?.likes_received ?? '-' },
        ]}
        badges={{ ...badges, title: profileTitle(profile), mbtiType: profile?.mbti_type ?? '' }}
        defaultBio={t('default_bio')}
        avatarLabel={author.name}
        onAvatarClick={author.avatarUrl ? () => setAvatarOpen(true) : undefined}
        actions={!isOwnPage && !profile.is_deleted && <RelationshipButtons {...relationship} />}
      />
      <UserTabs content={content} author={author} tab={tab} onSelect={setTab} />
      {isAvatarOpen && author.avatarUrl && (
        <ImageViewer
          label={author.name}
          images={[{ src: normalizeStorageUrl(author.avatarUrl) }]}
          closeIcon="✕"
          onClose={() => setAvatarOpen(false)}
        />
      )}
    </>
  );
}

export default function UserProfile() {
  const { t } = useTranslation('social');
  const { userId = '' } = useParams();

  return (
    <main className="user-profile">
      {/* The route stays mounted when the user changes, so the keys reset all state of the previous one. */}
      <CornerBackButton key={`back:${userId}`} label={t('aria_back')} />
      <UserPage key={userId} userId={userId} />
    </main>
  );
}
