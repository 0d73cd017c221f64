import type { PointerEventHandler } from 'react';
import { useTranslation } from 'react-i18next';
import { useMusicPlayerControls } from '@/state/playerControls';
import { IconButton } from '../Controls/IconButton';
import { ProgressRow } from '../Controls/Progress';
import { TrackActions } from '../Controls/TrackActions';
import { TrackSubtitle } from '../Controls/TrackSubtitle';
import { TransportButtons } from '../Controls/TransportButtons';
import { trackMetaLine } from '../trackMetaLine';
import { usePlayerView } from '../viewContext';

const ICON_PX = 18;

interface PanelControlsProps {
  onGripPress: PointerEventHandler;
  onEnterFullscreen(): void;
}

export function PanelControls({ onGripPress, onEnterFullscreen }: PanelControlsProps) {
  const { t, i18n } = useTranslation('common');
  const { track } = useMusicPlayerControls();
  const { switchView } = usePlayerView().placement;
  const metaLine = track && trackMetaLine(track, i18n.language);

  return (
    <div className="gmp-panel-ctrl">
      <div className="gmp-panel-meta-row">
        <div className="gmp-panel-meta">
          <div className="gmp-panel-meta-name">{track?.title || t('player.not_playing')}</div>
          <TrackSubtitle className="gmp-panel-meta-sub">{metaLine}</TrackSubtitle>
        </div>
        <TrackActions surface="panel" />
      </div>
      <ProgressRow surface="panel" />
      <div className="gmp-panel-controls">
        <IconButton
          className="gmp-ctrl-btn gmp-ctrl-grip"
          icon="grip"
          size={ICON_PX}
          label={t('player.drag_panel')}
          onPointerDown={onGripPress}
        />
        <TransportButtons surface="panel" />
        <IconButton
          className="gmp-ctrl-btn gmp-ctrl-minimize"
          icon="capsule"
          size={ICON_PX}
          label={t('player.minimize_to_bar')}
          onClick={() => switchView('bar')}
        />
        <IconButton
          className="gmp-ctrl-btn"
          icon="expand"
          size={ICON_PX}
          label={t('player.enter_fullscreen')}
          title={t('player.morph_to_fullscreen')}
          assemblyKey="morph"
          onClick={onEnterFullscreen}
        />
      </div>
    </div>
  );
}
