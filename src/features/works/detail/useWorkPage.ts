/*
 * Holds the state that a work's page shares among its parts: the like, collect and follow toggles,
 * the comment count, the permissions and the toast. Each toggle starts from counters or a default,
 * takes over the server's answer when the lookup returns, and is changed optimistically on a
 * press. Lookups are keyed by user and work or owner, so a change of either one asks again. Failed
 * lookups are only logged, while failed changes also show a toast.
 */
import { useState } from 'react';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import type { ToggleState } from '@/lib/react/useOptimisticToggle';
import { useOptimisticToggle } from '@/lib/react/useOptimisticToggle';
import { useToast } from '@/lib/react/useToast';
import type { JsonRecord } from '@/lib/values';
import { fetchFollowedAmong, followUser, unfollowUser } from '@/services/social/follows';
import type { ProfileWork, WorkInteractionType } from '@/services/works/profileWorks';
import {
  getWorkInteractionStatus,
  setWorkInteraction,
  type WorkInteractionState,
} from '@/services/works/workInteractions';
import { useAuth } from '@/state/auth';
import { formatWorkCount, readWorkCount } from '../model/counts';
import { workOwnerId } from '../workRoutes';

const TOAST_MS = 1600;

interface WorkPageOptions {
  work?: ProfileWork;
  /** The record with the work's counts until the server returns newer ones. */
  counters: JsonRecord;
  logTag: string;
  /** The names that a page uses for actions in its log, if they differ from the general ones. */
  logNames?: Record<string, string>;
  failureTexts: { interaction: string; follow: string };
}

export interface WorkToggle extends ToggleState {
  isBusy: boolean;
  toggle(): void;
}

export type WorkPage = ReturnType<typeof useWorkPage>;

/** Both namespaces have the texts of the shared parts under the same keys. */
export type WorkNamespace = 'mvWorkDetail' | 'imageWorkDetail';

const toggleState = ({ active, interactionCount }: WorkInteractionState): ToggleState => ({
  active,
  count: interactionCount,
});

/** The parts that the MV and the image page share: likes, collections, following, comments and the toast. */
export function useWorkPage({ work, counters, logTag, logNames, failureTexts }: WorkPageOptions) {
  const { profile } = useAuth();
  const { toast, show: showToast } = useToast(TOAST_MS);
  // Null until the comment list reports a count. A reported 0 therefore still replaces the count
  // from `counters`.
  const [reportedComments, setCommentCount] = useState<number | null>(null);
  const ownerId = workOwnerId(work);
  // An unknown owner is the empty string and never counts as the user.
  const isSelf = ownerId !== '' && ownerId === profile?.id;

  // With the tag `[x]` and no entry in `logNames`, the action `like` gives "[x] like failed:".
  const logLabel = (action: string) => `${logTag} ${logNames?.[action] ?? action} failed:`;
  function reportFailure(action: string, error: unknown, text = failureTexts.interaction): void {
    console.error(logLabel(action), error);
    showToast(text);
  }

  // The empty id is never sent: the lookup has a null key without a work, and `toggle` returns
  // early.
  const target = (interactionType: WorkInteractionType) =>
    ({ interactionType, targetType: 'profile_work', targetId: work?.id ?? '' }) as const;
  // Both requests must succeed. If one fails, neither answer is used and the marks stay with the
  // counts from `counters`.
  const status = useLatestLoad(profile && work ? `${profile.id}:${work.id}` : null, () =>
    Promise.all([getWorkInteractionStatus(target('like')), getWorkInteractionStatus(target('collect'))]).then(
      ([like, collect]) => ({ like: toggleState(like), collect: toggleState(collect) }),
      logAndRethrow(logLabel('interaction lookup')),
    ),
  );
  // The server's answer may be older than changes that the user has made since the request.
  const [changed, setChanged] = useState<
    { workId?: string } & Partial<Record<WorkInteractionType, ToggleState>>
  >({});
  // Entries of another work are dropped here, so a like kept for one work can't appear on the
  // next. For the same work, the other type's entry survives.
  const keep = (type: WorkInteractionType, state: ToggleState) =>
    setChanged((old) => ({ ...(old.workId === work?.id && old), workId: work?.id, [type]: state }));
  // The kept state comes first, then the lookup's answer, then the count from `counters` with an
  // inactive mark.
  const known = (type: WorkInteractionType) =>
    (changed.workId === work?.id ? changed[type] : undefined) ??
    status.data?.[type] ?? { active: false, count: readWorkCount(counters, type) };
  const marks = {
    like: useOptimisticToggle(known('like'), work?.id),
    collect: useOptimisticToggle(known('collect'), work?.id),
  };

  function interaction(type: WorkInteractionType): WorkToggle {
    async function save(enabled: boolean): Promise<ToggleState> {
      const saved = toggleState(await setWorkInteraction({ ...target(type), enabled }));
      // Kept as well as returned, so that later renders start from the saved state and not from
      // the older lookup.
      keep(type, saved);
      return saved;
    }
    function toggle(): void {
      if (!profile || !work) return;
      // Fixes the state from before the press as the base. Otherwise a lookup that answers during
      // the save would change the base under the optimistic toggle.
      keep(type, known(type));
      void marks[type].toggle(save, (error) => reportFailure(type, error));
    }
    return { ...marks[type], toggle };
  }

  // Undefined for a guest, for one's own work and for an unknown owner; the lookup's key is then
  // null.
  const followerId = ownerId && !isSelf ? profile?.id : undefined;
  const followed = useLatestLoad(followerId ? `${followerId}:${ownerId}` : null, () =>
    fetchFollowedAmong(followerId ?? '', [ownerId]).catch(logAndRethrow(logLabel('follow lookup'))),
  );
  // Following shows no count, so 0 merely fills the field that `ToggleState` requires.
  const following = useOptimisticToggle({ active: followed.data?.has(ownerId) ?? false, count: 0 }, ownerId);
  // The reply is discarded, so this resolves to undefined, whereas saving a like or collection
  // resolves to the server's new state.
  const saveFollow = async (follow: boolean) => void (await (follow ? followUser : unfollowUser)(ownerId));
  const follow: WorkToggle = {
    ...following,
    toggle: () =>
      void following.toggle(saveFollow, (error) => reportFailure('follow', error, failureTexts.follow)),
  };

  // Sharing needs a public and approved work, even for its owner. Comments need less: an owner's
  // private work has them unless its review status is `deleted`, and so has a public work that
  // isn't approved yet.
  const isPublic = work?.visibility === 'public';
  return {
    work,
    ownerId,
    isSelf,
    like: interaction('like'),
    collect: interaction('collect'),
    follow,
    views: formatWorkCount(readWorkCount(counters, 'view')),
    commentCount: reportedComments ?? readWorkCount(counters, 'comment'),
    setCommentCount,
    commentsEnabled: work?.review_status !== 'deleted' && (isPublic || isSelf),
    canShare: isPublic && work.review_status === 'approved',
    toast,
    showToast,
    reportFailure,
  };
}
