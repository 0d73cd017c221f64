/*
 * Renders the about dialog for the page in `about.kind`: the version panel, the list of licenses
 * or an agreement in Markdown. The documents and their loading state come from the sheet passed
 * in, and the one load that can start from here is a retry through `request`. A document that
 * isn't there, whether pending, failed or absent, ends up in one shared notice.
 */
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { MarkdownText } from '@/components/controls/MarkdownText/MarkdownText';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { Dialog } from '@/components/overlays/Dialog';
import { ABOUT_TITLES } from '@/features/settings/model/aboutKinds';
import type { AboutSheet } from './useAboutSheet';
import type { AppUpdate } from './useAppUpdate';
import { VersionPanel } from './VersionPanel';
import './AboutDialog.css';

interface MissingDocumentProps {
  subject: 'licenses' | 'agreement';
  load: { loading: boolean; failed: boolean; request: () => void };
}

/**
 * A failure counts only while no load is running, so a retry replaces the error with the loading
 * notice. A load that ended without the document reads as unavailable.
 */
function MissingDocument({ subject, load }: MissingDocumentProps) {
  const { t } = useTranslation('common');
  if (load.failed && !load.loading) {
    return <LoadFailed small text={t(`sidebar.${subject}_load_failed`)} onRetry={load.request} />;
  }
  return (
    <p className="dv2-about-notice" role="status">
      {t(`sidebar.${subject}_${load.loading ? 'loading' : 'unavailable'}`)}
    </p>
  );
}

function LicensesPanel({ licenses }: Pick<AboutSheet, 'licenses'>) {
  // Missing data and an empty list look alike from here on; the state of the load decides which
  // notice appears.
  const items = licenses.data?.qualifications.items ?? [];
  if (items.length === 0) return <MissingDocument subject="licenses" load={licenses} />;
  return (
    <dl className="dv2-about-rows">
      {items.map(({ id, name, number, image_url }) => (
        <div key={id}>
          <dt>{name}</dt>
          <dd>{number}</dd>
          {image_url && (
            <dd className="dv2-about-image">
              <CachedImage cacheKey={`app-qualification:${id}:image`} src={image_url} alt={name} />
            </dd>
          )}
        </div>
      ))}
    </dl>
  );
}

export function AboutDialog({ about, update }: { about: AboutSheet; update: AppUpdate }) {
  const { t } = useTranslation('common');
  const { kind, licenses, agreements } = about;
  // Has to stay below the hook, because React needs the same hooks on each render, open or closed.
  if (!kind) return null;
  // An agreement is matched by its slug, which must equal the kind. Without a match, or with an
  // empty title, the heading falls back to `ABOUT_TITLES`.
  const agreement = agreements.data?.find(({ slug }) => slug === kind);

  function panel() {
    if (kind === 'version') return <VersionPanel update={update} />;
    if (kind === 'licenses') return <LicensesPanel licenses={licenses} />;
    return agreement ? (
      <MarkdownText text={agreement.content} />
    ) : (
      <MissingDocument subject="agreement" load={agreements} />
    );
  }

  return (
    <Dialog
      title={agreement?.title || t(ABOUT_TITLES[kind])}
      lead={<p className="dv2-kicker">ABOUT</p>}
      onClose={about.close}
      classNames={{ panel: 'dialog-panel dv2-dialog' }}
    >
      <div className="dialog-body">{panel()}</div>
    </Dialog>
  );
}
