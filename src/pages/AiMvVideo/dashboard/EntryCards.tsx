import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { MV_FLOW_GUIDE_IMAGE } from '@/features/mv/flowGuideImage';
import { imageLoadingProps } from '@/features/mv/imageLoading';
import './EntryCards.css';

const GUIDE_MAX_ZOOM = 5;

const ENTRIES = [
  { page: 'simple', mark: 'MV', title: 'simple_mv_entry_title', text: 'simple_mv_entry_desc' },
  { page: 'vidu', mark: 'V', title: 'vidu_entry_title', text: 'vidu_entry_desc' },
  { page: 'one-click', mark: 'MV', title: 'one_click_mv_entry_title', text: 'one_click_mv_entry_desc' },
] as const;

/** The flow guide, and the other ways to make an MV. */
export function EntryCards() {
  const { t } = useTranslation('aiMvVideo');
  const [isGuideOpen, setGuideOpen] = useState(false);

  return (
    <div className="ai-mv-entries">
      <button type="button" className="ai-mv-entry" onClick={() => setGuideOpen(true)}>
        <img className="ai-mv-entry-mark" src={MV_FLOW_GUIDE_IMAGE} alt="" {...imageLoadingProps(true)} />
        <strong>{t('flow_guide_title')}</strong>
        <small>{t('flow_guide_desc')}</small>
      </button>
      {ENTRIES.map(({ page, mark, title, text }) => (
        <Link key={page} className="ai-mv-entry" to={`/ai-mv-video/${page}`}>
          <span className="ai-mv-entry-mark" data-page={page} aria-hidden="true">
            {mark}
          </span>
          <strong>{t(title)}</strong>
          <small>{t(text)}</small>
        </Link>
      ))}
      {isGuideOpen && (
        <ImageViewer
          label={t('flow_guide_title')}
          closeLabel={t('close')}
          images={[{ src: MV_FLOW_GUIDE_IMAGE, maxScale: GUIDE_MAX_ZOOM }]}
          onClose={() => setGuideOpen(false)}
        />
      )}
    </div>
  );
}
