/*
 * Sends a draft as a post and tells the page how far it has got. A run checks the draft, uploads
 * the images one after another, creates the post, and then clears the kept draft. Each run holds
 * an isShown check, which decides whether its outcome may still change the page's state or has to
 * be told in another way. Success sets the published draft, and that starts the timer that leaves
 * the page.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { circlesPlaces, START } from '@/features/circles/circlesPlaces';
import { announce } from '@/lib/dom/announce';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { useTimeout } from '@/lib/react/useTimeout';
import { asRecord, parseJson } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import { failureOf, repeatIfCut } from '@/services/api/failures';
import { refusalText } from '@/services/api/replies';
import { type PostImageUpload, uploadPostImage } from '@/services/media/imageUploads';
import { createCirclePost } from '@/services/social/circleRequests';
import { createPost } from '@/services/social/postPublishing';
import { useAuth } from '@/state/auth';
import { dropPickedImages, readPickedImage } from '@/state/pickedImages';
import { type Draft, draftProblem, toNewPost } from './draft';
import { keptDrafts } from './keptDrafts';

const LEAVE_AFTER_MS = 300;
/**
 * Group 1 is the HTTP status and group 2 the reply. The s flag lets the reply run over several
 * lines.
 */
const UPLOAD_REFUSED = /^storage_upload_failed: HTTP (\d+) - (.*)/s;

/** Uploads the images, creates the post and leaves. After a failure the draft stays as it is. */
export function usePublishing(circleId: string, goBack: () => void) {
  const { t } = useTranslation('social');
  const navigate = useNavigate();
  const { user } = useAuth();
  const [status, setStatus] = useState<'editing' | 'uploading' | 'sending'>('editing');
  const [published, setPublished] = useState<Draft | null>(null);
  const [error, setError] = useState('');
  const runs = useLatestOnly();

  // Without a circle, a proposal or a private inspiration leads to the user's own posts, and
  // replace keeps the compose page out of the history. In the other cases the page goes back.
  useTimeout(published !== null, LEAVE_AFTER_MS, () => {
    const isInFeed = published?.mode === 'inspiration' && published.visibility === 'public';
    if (!circleId && !isInFeed) return navigate('/my?tab=posts', { replace: true });
    // The new post is at the top of the unfiltered feed.
    if (isInFeed) circlesPlaces(user?.id ?? '').setState(START);
    goBack();
  });

  function describe(failure: unknown): string {
    if (failureOf(failure).kind === 'signedOut') return t('error_session_expired');
    // A failure that is no Error is matched as an empty text, finds no refusal and gets the
    // general text below.
    const refusal = UPLOAD_REFUSED.exec(failure instanceof Error ? failure.message : '');
    if (!refusal) return errorText(failure, t('error_publish_failed'));
    const [, status, reply] = refusal;
    // Only a `detail` is written for people; the storage's own messages are technical.
    const reason =
      refusalText(asRecord(parseJson(reply)).detail) ||
      t(status === '413' ? 'error_image_too_large' : 'error_try_again');
    return t('error_image_upload_failed', { msg: reason });
  }

  async function publish(draft: Draft): Promise<void> {
    const problem = draftProblem(draft);
    if (problem || !user) return setError(t(problem ?? 'error_login_required'));
    const isShown = runs.begin();
    // Tells the catch block how far the run got. Once the run is no longer shown, a failed upload
    // is only logged, but a failed sending still raises an alert.
    let isSending = false;
    setStatus('uploading');
    setError('');
    try {
      const media: PostImageUpload[] = [];
      for (const id of draft.images ?? []) {
        const image = await readPickedImage(id);
        if (!image) throw new Error(t('error_image_lost'));
        media.push(await uploadPostImage(image, user.id));
        // Checked after each upload, so that a cancelled run stops before the next image and
        // before the post is created.
        if (!isShown()) return;
      }
      isSending = true;
      setStatus('sending');
      const { text, circleVisibility, requestId } = draft;
      // Both attempts carry the draft's requestId, by which a repeat can be told from a second
      // post.
      await repeatIfCut(() =>
        circleId
          ? createCirclePost(circleId, text.trim(), circleVisibility, media, requestId)
          : createPost({ ...toNewPost(draft, media), client_request_id: requestId }),
      );
      // Cleared only after the post is created, because a failed run needs the draft and its
      // images for another try.
      const drafts = keptDrafts(user.id);
      // A draft that was edited meanwhile is a new post, perhaps with the same images.
      if (drafts.getState()[circleId] === draft) {
        drafts.setState({ [circleId]: undefined });
        dropPickedImages(draft.images ?? []);
      }
      if (isShown()) {
        setPublished(draft);
        announce(t('post_published'));
      } else showPassingTip(t('post_published'));
    } catch (failure) {
      console.error('[Compose]', failure);
      if (isShown()) {
        setError(describe(failure));
        setStatus('editing');
      } else if (isSending) window.alert(describe(failure));
    }
  }

  return {
    status,
    /** Shown until the page closes. */
    published,
    error,
    publish,
    /** Has an effect only until the post itself is sent. */
    cancel(): void {
      // Aborts no request: the run goes on until its next isShown check.
      runs.end();
      setStatus('editing');
    },
  };
}
