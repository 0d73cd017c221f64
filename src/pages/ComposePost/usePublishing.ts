import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { useTimeout } from '@/lib/react/useTimeout';
import { errorText } from '@/services/api/errorText';
import { type PostImageUpload, uploadPostImage } from '@/services/media/imageUploads';
import { createCirclePost } from '@/services/social/circleRequests';
import { createPost } from '@/services/social/postPublishing';
import { useAuth } from '@/state/auth';
import { type Draft, draftProblem, toNewPost } from './draft';

const LEAVE_AFTER_MS = 300;
const UPLOAD_REFUSED = 'storage_upload_failed';

/** Uploads the images, creates the post and leaves. After a failure the draft stays as it is. */
export function usePublishing(circleId: string) {
  const { t } = useTranslation('social');
  const navigate = useNavigate();
  const { user } = useAuth();
  const [status, setStatus] = useState<'editing' | 'publishing' | 'published'>('editing');
  const [error, setError] = useState('');

  useTimeout(status === 'published', LEAVE_AFTER_MS, () =>
    navigate(circleId ? `/circle/${encodeURIComponent(circleId)}/home` : '/discover-v2'),
  );

  function describe(failure: unknown): string {
    const message = errorText(failure, t('error_publish_failed'));
    if (message.includes(UPLOAD_REFUSED)) {
      return t('error_image_upload_failed', { msg: message.replace(`${UPLOAD_REFUSED}: `, '') });
    }
    return message.includes('登录态已失效') ? t('error_session_expired') : message;
  }

  async function publish(draft: Draft, images: File[]): Promise<void> {
    const problem = draftProblem(draft);
    if (problem || !user) return setError(t(problem ?? 'error_login_required'));
    setStatus('publishing');
    setError('');
    try {
      const media: PostImageUpload[] = [];
      for (const image of images) media.push(await uploadPostImage(image, user.id));
      if (circleId) await createCirclePost(circleId, draft.text.trim(), draft.circleVisibility, media);
      else await createPost(toNewPost(draft, media));
      setStatus('published');
    } catch (failure) {
      console.error('[Compose]', failure);
      setError(describe(failure));
      setStatus('editing');
    }
  }

  return { isPublishing: status !== 'editing', error, publish };
}
