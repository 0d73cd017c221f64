import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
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
  const { tip, showTip } = useTip();
  const art = usePixelArt(params, {
    onNewImage: () => setPreview(FIRST_PREVIEW),
    onExported: (outcome) => {
      if (!outcome) showTip(t('export_failed'));
      else if (outcome.location) showTip(t('export_saved', { location: outcome.location }));
    },
  });
  useShortcuts({ onView: (view) => changePreview({ view }), onExport: art.exportPng });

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
        disabled={!art.result}
        onClick={art.exportPng}
      >
        {t('export_png')}
      </button>
      {tip}
      <BackWithVault fixed={false} onBack={() => navigate('/explore')} />
    </Studio>
  );
}
