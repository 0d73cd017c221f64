import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useSubmission } from '@/components/overlays/useSubmission';
import { Studio } from '@/features/generation/images/Studio';
import { BackWithVault } from '@/features/vault/BackWithVault';
import { Controls } from './Controls';
import { DEFAULT_PIXEL_PARAMS } from './model/params';
import { Preview, type PreviewState } from './Preview';
import { SourceSection } from './SourceSection';
import { usePixelArt } from './usePixelArt';
import { useShortcuts } from './useShortcuts';

const FIRST_PREVIEW: PreviewState = { view: 'result', divider: 0.5 };

export default function StyleImagePage() {
  const { t } = useTranslation('styleImage');
  const navigate = useNavigate();
  const [params, setParams] = useState(DEFAULT_PIXEL_PARAMS);
  const [preview, setPreview] = useState(FIRST_PREVIEW);
  const changePreview = (patch: Partial<PreviewState>) => setPreview((current) => ({ ...current, ...patch }));
  const art = usePixelArt(params, () => setPreview(FIRST_PREVIEW));
  const { isSubmitting, submit } = useSubmission(showPassingTip, () => t('export_failed'));
  const exportPng = () =>
    submit(async () => {
      const outcome = await art.exportPng();
      if (outcome?.location) showPassingTip(t('export_saved', { location: outcome.location }));
    });
  useShortcuts({ onView: (view) => changePreview({ view }), onExport: exportPng });

  return (
    <Studio
      kicker={t('hero_kicker')}
      title={t('hero_title')}
      subtitles={[t('hero_subtitle_1'), t('hero_subtitle_2')]}
    >
      <SourceSection art={art} />
      <div className="style-preview-stage">
        <Preview art={art} {...preview} onChange={changePreview} />
      </div>
      <Controls params={params} onChange={(patch) => setParams((current) => ({ ...current, ...patch }))} />
      <button
        type="button"
        className="button button--primary button--wide"
        disabled={!art.result || isSubmitting}
        onClick={exportPng}
      >
        {t('export_png')}
      </button>
      <BackWithVault fixed={false} onBack={() => navigate('/explore')} />
    </Studio>
  );
}
