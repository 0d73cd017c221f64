import { type CSSProperties, useEffect, useRef } from 'react';
import { useNavigate } from 'react-router';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { openLayer } from '@/lib/dom/layers';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { loadFeatureTogglesCached } from '@/services/config/featureToggles/cache';
import { isFeatureEnabled } from '@/services/config/featureToggles/rules';
import { MusicStudioGuide } from './guide/MusicStudioGuide';
import type { StudioTool } from './model/tools';
import { MusicStudioScene } from './scene/MusicStudioScene';
import { useStageScale } from './useStageScale';
import './MusicStudioPage.css';

const COVER_CLOSED_NOTICE = '改编歌曲 · 敬请期待';

/** This toggle is inverted: switched on, it closes the tool. */
const loadCoverClosed = async (): Promise<boolean> =>
  isFeatureEnabled(await loadFeatureTogglesCached(), 'app_feature_01');

/** The hub that leads to the four music tools. */
export default function MusicStudioPage() {
  const navigate = useNavigate();
  const page = useRef<HTMLElement>(null);
  const scale = useStageScale(page);
  const { data: coverClosed = false } = useLatestLoad('cover-toggle', loadCoverClosed);
  const { tip, showTip } = useTip();

  // The poster fills the screen and can't be scrolled clear of the player, so the page counts as a layer: the
  // player makes room for those.
  useEffect(() => openLayer({ passesBack: true, element: page.current }), []);

  function openTool({ id, path }: StudioTool) {
    if (id === 'cover' && coverClosed) showTip(COVER_CLOSED_NOTICE);
    else void navigate(path);
  }

  return (
    <main ref={page} className="music-studio-page" style={{ '--stage-scale': scale } as CSSProperties}>
      <MusicStudioScene onNav={openTool} />
      <MusicStudioGuide />
      {tip}
    </main>
  );
}
