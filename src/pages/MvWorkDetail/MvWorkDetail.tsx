/*
 * Shows the detail page of one published MV work: the video, a short summary, the list of facts
 * and, on request, a dialog for managing the work. The data, the loading state and the management
 * actions come from one hook, and this code maps them to the shared page shell. The work can be
 * missing, so the parts that need it are left out until it is there. The manage button only sets
 * the hook's open flag; the dialog's actions go back to the hook, which closes it after a success.
 */
import { Suspense } from 'react';
import { useTranslation } from 'react-i18next';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { MvVideoPlayer } from '@/components/media/MvVideoPlayer/MvVideoPlayer';
import { WorkPageShell, WorkSection, WorkSummary } from '@/features/works/detail/WorkPageShell';
import { DotsIcon } from '@/features/works/icons';
import { metadataText } from '@/features/works/model/workFacts';
import { lazyComponent } from '@/lib/react/lazyComponent';
import { trimmedText } from '@/lib/values';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { resolveWorkAiKind } from '@/services/media/model/aiProvenance';
import type { ProfileWork } from '@/services/works/profileWorks';
import { buildMvWorkMetadataItems } from './metadataItems';
import { useMvWorkDetail } from './useMvWorkDetail';
import './MvWorkDetail.css';

/**
 * The dialog's module has a named export, while React's lazy loading expects a default one, so it
 * is mapped here.
 */
const ProfileWorkManageDialog = lazyComponent(async () => ({
  default: (await import('@/features/works/ProfileWorkManageDialog')).ProfileWorkManageDialog,
}));

/**
 * Counts only the facts that are known: if the aspect ratio is missing, the one after the duration
 * moves up.
 */
const SUMMARY_ITEMS = 3;

export default function MvWorkDetail() {
  const { t, i18n } = useTranslation('mvWorkDetail');
  const { page, loading, failed, reload, author, ...management } = useMvWorkDetail();
  const { work } = page;
  const title = trimmedText(work?.title) ?? t('untitled');
  const items = work ? buildMvWorkMetadataItems(work, t, i18n.language) : [];
  // Under replace, i18next only inserts the count and doesn't choose a plural form by it.
  const views = page.views && t('views', { replace: { count: page.views } });

  return (
    <WorkPageShell
      page={page}
      namespace="mvWorkDetail"
      loading={loading}
      failed={failed}
      onRetry={reload}
      title={title}
      author={author}
      ownerAction={
        <button
          type="button"
          className="icon-button"
          aria-label={t('manage')}
          title={t('manage')}
          onClick={() => management.setManageOpen(true)}
        >
          <DotsIcon />
        </button>
      }
      media={work && <Video work={work} title={title} />}
      summary={
        <>
          <WorkSummary entries={[...items.slice(0, SUMMARY_ITEMS).map(({ value }) => value), views]} />
          <AiContentLabel kind={work && resolveWorkAiKind(work)} notice="ai_generated" />
        </>
      }
    >
      <WorkSection title={t('metadataTitle')}>
        <dl className="mv-work-facts">
          {items.map(({ label, value }) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
      </WorkSection>
      {work && management.manageOpen && (
        <Suspense>
          <ProfileWorkManageDialog
            work={work}
            busy={management.manageBusy}
            onRead={management.showWork}
            onClose={() => management.setManageOpen(false)}
            onSave={management.saveManagedWork}
            onRemove={management.removeManagedWork}
          />
        </Suspense>
      )}
    </WorkPageShell>
  );
}

function Video({ work, title }: { work: ProfileWork; title: string }) {
  const { t } = useTranslation('mvWorkDetail');
  // With || instead of ??, an empty address also falls through to the next source.
  const videoUrl = resolveImageUrl(work.media_url || metadataText(work, 'video_url'));
  const posterUrl = resolveImageUrl(
    metadataText(work, 'poster_url', 'video_poster_url') || work.cover_url || metadataText(work, 'cover_url'),
  );

  // The kind falls back to 'generated' here, so the video carries a label even if no kind can be
  // resolved for the work; the page's summary passes the missing kind on.
  return (
    <section className="mv-work-video" aria-label={t('videoRegion')}>
      {videoUrl ? (
        <MvVideoPlayer
          className="mv-work-player"
          src={videoUrl}
          title={title}
          poster={posterUrl}
          aspectRatio="1:1"
          allowFullscreen
          clearControlsBackdropWhilePlaying
        />
      ) : (
        t('videoUnavailable')
      )}
      <AiContentLabel
        className="mv-work-ai-label"
        kind={resolveWorkAiKind(work) ?? 'generated'}
        notice="ai_generated"
        overlay
      />
    </section>
  );
}
