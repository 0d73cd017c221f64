/*
 * Keeps whether the viewer follows a user and runs the two actions on that relationship. The
 * follow state is loaded for the viewer and overwritten locally once a change succeeds, while the
 * caller adjusts its follower count through `onFollowersChange`. Both actions have a busy flag of
 * their own, and a failed request ends in an alert.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { errorText } from '@/services/api/errorText';
import { createDirectThread } from '@/services/social/directMessages';
import { fetchFollowedAmong, followUser, unfollowUser } from '@/services/social/follows';

/** Following somebody else, and starting a chat with them. */
export function useRelationship(
  userId: string,
  viewerId: string | null,
  onFollowersChange: (by: number) => void,
) {
  const { t } = useTranslation('social');
  const navigate = useNavigate();
  const visit = useLatestOnly(userId);
  const [isFollowBusy, setFollowBusy] = useState(false);
  const [isMessageBusy, setMessageBusy] = useState(false);

  /** The viewer's own change is newer than an answer that was still pending. */
  const changed = useRef<boolean | null>(null);

  const { data: isFollowing = false, setData } = useLatestLoad(viewerId, async () => {
    const followed = await fetchFollowedAmong(viewerId ?? '', [userId]).catch(
      logAndRethrow('[UserProfile] follow state error:'),
    );
    // This needs `??` and not `||`: an unfollow stores false, which must win over a late answer
    // that still lists the user.
    return changed.current ?? followed.has(userId);
  });

  async function toggleFollow(): Promise<void> {
    setFollowBusy(true);
    try {
      // State and count change only after the request succeeds. `isFollowing` is the value of the
      // render that made this handler, so all steps agree: true means unfollow, then false, then
      // -1.
      await (isFollowing ? unfollowUser : followUser)(userId);
      changed.current = !isFollowing;
      setData(() => !isFollowing);
      onFollowersChange(isFollowing ? -1 : 1);
    } catch (error) {
      window.alert(errorText(error, t('alert_operation_failed')));
    }
    setFollowBusy(false);
  }

  async function startChat(): Promise<void> {
    const isStillHere = visit.watch();
    setMessageBusy(true);
    try {
      const threadId = await createDirectThread(userId);
      // If the profile changed meanwhile, only the navigation is skipped; the thread has been
      // created either way.
      if (isStillHere()) navigate(`/dm/${threadId}`);
    } catch (error) {
      const message = errorText(error, t('alert_dm_failed'));
      window.alert(/mutual follow/i.test(message) ? t('alert_dm_mutual_required') : message);
    }
    setMessageBusy(false);
  }

  return { isFollowing, isFollowBusy, isMessageBusy, toggleFollow, startChat };
}
