/*
 * Shows the page of one published image work. The loaded work feeds the shared page logic for
 * counters and actions, and the page shell lays out the result together with a gallery. The
 * gallery is keyed by the work's id, so another work starts at its first image with no failures
 * remembered.
 */
import { useTranslation } from 'react-i18next';
import { usePublishedWork } from '@/features/works/detail/usePublishedWork';
import { useWorkPage } from '@/features/works/detail/useWorkPage';
import { WorkPageShell, WorkSummary } from '@/features/works/detail/WorkPageShell';
import { trimmedText } from '@/lib/values';
import { useAuth } from '@/state/auth';
import { WorkGallery } from './WorkGallery';

const LOG_TAG = '[ImageWorkDetail]';
const LOG_NAMES = {
  follow: 'follow action',
  'follow lookup': 'follow status lookup',
  'interaction lookup': 'interaction status lookup',
};

export default function ImageWorkDetail() {
  const { t } = useTranslation('imageWorkDetail');
  const { profile } = useAuth();
  const { work, load, initialAuthor } = usePublishedWork('image', LOG_TAG);
  // Runs before the work has arrived too, hence the empty counters as a substitute.
  const page = useWorkPage({
    work,
    counters: work?.metadata ?? {},
    logTag: LOG_TAG,
    logNames: LOG_NAMES,
    failureTexts: { interaction: '操作失败', follow: t('followFailed') },
  });

  // The viewer's own profile counts only on their own work, which is why the page logic has to
  // come first. A profile without a display name is passed over completely, including its avatar.
  const owner = [work?.owner_profile, page.isSelf ? profile : null].find((person) => person?.display_name);
  // An author known from the start is taken whole and not mixed with fields of the owner.
  const author = initialAuthor ?? {
    name: owner?.display_name || t('authorFallback'),
    avatarUrl: owner?.avatar_url ?? null,
  };
  const title = trimmedText(work?.title) ?? t('untitled');

  return (
    <WorkPageShell
      page={page}
      namespace="imageWorkDetail"
      loading={load.loading}
      failed={Boolean(load.error)}
      onRetry={load.reload}
      title={title}
      author={author}
      media={work && <WorkGallery key={work.id} work={work} title={title} />}
      summary={<WorkSummary entries={[page.views && t('views', { replace: { count: page.views } })]} />}
    />
  );
}
