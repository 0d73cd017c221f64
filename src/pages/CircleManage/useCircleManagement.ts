/*
 * Loads a circle for its pathfinder and holds the state and actions of the management page. load
 * checks the role first and sends others away, and only then fetches requests and members. The
 * circle has a state of its own, because updates heard through onCircleUpdate change it before the
 * reload answers. Answers to requests and removals run through change, which reloads after a
 * success and hands a failure to report.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { useOnWake } from '@/lib/react/useOnWake';
import { errorText } from '@/services/api/errorText';
import { errorStatus } from '@/services/api/replies';
import { uploadCircleImage } from '@/services/media/imageUploads';
import {
  approveJoinRequest,
  type CircleJoinRequest,
  fetchJoinRequests,
  onCircleUpdate,
  rejectJoinRequest,
  removeCircleMember,
  updateCircle,
} from '@/services/social/circleRequests';
import {
  type Circle,
  type CircleMember,
  dissolveCircle,
  fetchCircle,
  fetchCircleMembers,
  fetchCircleMembership,
  PATHFINDER,
} from '@/services/social/circles';
import type { TextKey } from '@/texts/keys';
import { useCircleText } from './useCircleText';

/**
 * Also part of a field name: 'cover' is saved as cover_url.
 */
export type CircleImageKind = 'avatar' | 'cover';

type Text = TextKey<'circles'>;

/** The pathfinder's data and actions. Every successful change reloads all of it. */
export function useCircleManagement(circleId: string, profileId: string) {
  const { t } = useTranslation('circles');
  const navigate = useNavigate();
  const lifetime = useLatestOnly();
  const [circle, setCircle] = useState<Circle | null>(null);
  const [notice, setNotice] = useState<{ title: string; message: string } | null>(null);
  const [isUploading, setUploading] = useState(false);
  const [isDissolving, setDissolving] = useState(false);

  // Gives undefined when the load was aborted or the viewer was sent away; the lists then fall
  // back to empty ones.
  async function load(signal: AbortSignal): Promise<[CircleJoinRequest[], CircleMember[]] | undefined> {
    const [found, { role }] = await Promise.all([
      fetchCircle(circleId),
      fetchCircleMembership(circleId, profileId),
    ]);
    // A load that was replaced must neither navigate nor overwrite the circle.
    if (signal.aborted) return;
    // A missing circle leads to the list of circles, another role to the circle's home. Replacing
    // the history entry keeps the back button from returning here, only to be sent away again.
    if (!found || role !== PATHFINDER) {
      navigate(found ? `/circle/${circleId}/home` : '/circles', { replace: true });
      return;
    }
    // Set before the lists are fetched, so that the page's head can already name the circle.
    setCircle(found);
    return Promise.all([fetchJoinRequests(circleId), fetchCircleMembers(circleId)]);
  }

  const { data, error, loading, reload } = useLatestLoad(circleId, (signal) =>
    load(signal).catch(logAndRethrow('加载管理数据失败:')),
  );
  const [requests = [], members = []] = data ?? [];

  // A save may be answered after its page was left and opened again.
  useEffect(
    () =>
      onCircleUpdate((update) => {
        if (update.circleId !== circleId) return;
        // Before the first load there is nothing to merge into, so null stays null and the reload
        // brings the circle.
        setCircle((old) => old && { ...old, ...update.changes });
        void reload();
      }),
    [circleId, reload],
  );

  // Texts that another device has changed meanwhile must be shown before they are edited here.
  useOnWake(PAGE_RETURN, () => reload({ silent: true }));

  /** Call it when the work begins: a user who leaves meanwhile is told of a failure, too. */
  function report(title: Text, fallback: Text) {
    const isShown = lifetime.watch();
    return (error: unknown) =>
      isShown()
        ? setNotice({ title: t(title), message: errorText(error, t(fallback)) })
        : showPassingTip(t(fallback));
  }

  const page = {
    circleId,
    circle,
    onRead: setCircle,
    // A function, so that report runs when a save begins and not with each render.
    watchFailure: () => report('manage_update_failed', 'manage_update_failed'),
  };
  const texts = {
    slogan: useCircleText('slogan', page),
    announcement: useCircleText('announcement', page),
    description: useCircleText('description', page),
  };
  const unsaved = Object.values(texts).filter(({ isUnsaved }) => isUnsaved);

  // The two handlers stand side by side, so an error from the reload isn't reported as a failure
  // of the change, which has succeeded by then.
  const change = (work: Promise<void>, title: Text, fallback: Text) =>
    work.then(() => reload(), report(title, fallback));
  /** A missing request was answered by an earlier tap. */
  const answer = (work: Promise<void>, fallback: Text) =>
    change(
      work.catch((error) => {
        // A 404 counts as done and leads to the reload, which fetches the lists afresh. Any other
        // status, such as 403, is thrown on to report.
        if (errorStatus(error) !== 404) throw error;
      }),
      'manage_operation_failed',
      fallback,
    );
  async function replaceImage(kind: CircleImageKind, file: File): Promise<void> {
    setUploading(true);
    try {
      // The upload is awaited first, since its result is the value to store. If it fails, the
      // circle isn't updated, and the button is released all the same.
      await updateCircle(circleId, { [`${kind}_url`]: await uploadCircleImage(file, circleId, kind) });
    } finally {
      setUploading(false);
    }
  }

  async function dissolve(): Promise<void> {
    const isShown = lifetime.watch();
    const reportFailure = report('manage_dissolve', 'manage_dissolve_failed_msg');
    setDissolving(true);
    try {
      await dissolveCircle(circleId);
      // A user who has gone elsewhere meanwhile must not be pulled away from there.
      if (isShown()) navigate('/circles', { replace: true });
    } catch (error) {
      reportFailure(error);
      // Reset only after a failure. After a success the button stays disabled while the page is
      // being left.
      setDissolving(false);
    }
  }

  return {
    circle,
    requests,
    members,
    loading,
    hasFailed: Boolean(error) && !data,
    reload,
    isUploading,
    isDissolving,
    notice,
    closeNotice: () => setNotice(null),
    texts,
    hasEdits: unsaved.length > 0,
    discardEdits(): void {
      for (const { discard } of unsaved) discard();
    },
    replaceImage: (kind: CircleImageKind, file: File) =>
      replaceImage(kind, file).catch(report('manage_upload_failed', 'manage_upload_failed')),
    approve: (requestId: string) => answer(approveJoinRequest(circleId, requestId), 'manage_approve_failed'),
    reject: (requestId: string) => answer(rejectJoinRequest(circleId, requestId), 'manage_reject_failed'),
    // Takes the id of the user, not that of the membership row; approve and reject take the id of
    // the request.
    remove: (userId: string) => answer(removeCircleMember(circleId, userId), 'manage_remove_failed'),
    dissolve,
  };
}

export type CircleManagement = ReturnType<typeof useCircleManagement>;
