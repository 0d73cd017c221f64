/*
 * Lays out the particle controls in a bottom sheet that can be resized by its handle. Whether it
 * is open is kept in the editor store, so other parts of the editor can open it, while its height
 * is local. The sections get the same store and read from it what they need; the image group
 * dialog belongs to the parent, which is only told the mode.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { useHeightDrag } from '@/lib/gestures/useHeightDrag';
import { useLayer } from '@/lib/react/useLayer';
import type { EditorStore } from '../editor/state';
import type { GroupDialogMode } from '../groups/ImageGroupDialog';
import { DANCE_STRENGTH_RANGE, DENSITY_FALLOFF_RANGE } from '../model/controls';
import { DragSlider } from './DragSlider';
import { LookSections } from './LookSections';
import { PanelButton, PanelRow, PanelSection } from './PanelSection';
import { SourceSection } from './SourceSection';
import { TemplateSection } from './TemplateSection';
import './ParticleControlPanel.css';

interface ParticleControlPanelProps {
  store: EditorStore;
  onOpenImageGroups(mode: GroupDialogMode): void;
}

/**
 * Limits of the height as shares of the window: in a window 1000 px high, the sheet can be dragged
 * to between 200 and 850 px.
 */
const WINDOW_SHARE = { min: 0.2, max: 0.85 };

/**
 * These two values lie on the store itself and not in an image's parameters. They are therefore
 * set directly, without changeLook, and stay enabled on an empty canvas.
 */
function StageSections({ store }: { store: EditorStore }) {
  const { t } = useTranslation('memo');
  const dance = useStore(store, (state) => state.danceStrength);
  const falloff = useStore(store, (state) => state.densityFalloff);
  return (
    <>
      <PanelSection label={t('panel.interact')}>
        <DragSlider
          label={t('panel.p_danceStrength')}
          value={dance}
          range={DANCE_STRENGTH_RANGE}
          onChange={(danceStrength) => store.setState({ danceStrength })}
        />
      </PanelSection>
      <PanelSection label={t('panel.falloff')}>
        <DragSlider
          label={t('panel.p_densityFalloff')}
          value={falloff}
          range={DENSITY_FALLOFF_RANGE}
          onChange={(densityFalloff) => store.setState({ densityFalloff })}
        />
      </PanelSection>
    </>
  );
}

/** Closing only moves it out of view, so that it keeps its height and its scroll position. */
export function ParticleControlPanel({ store, onOpenImageGroups }: ParticleControlPanelProps) {
  const { t } = useTranslation('memo');
  const isOpen = useStore(store, (state) => state.panelOpen);
  // Only saving an image group needs an image; loading one works on an empty canvas too.
  const hasImage = useStore(store, (state) => state.images.length > 0);
  const panel = useRef<HTMLElement>(null);
  // Undefined until the first resize, which leaves the height to the stylesheet.
  const [height, setHeight] = useState<number>();
  const handle = useHeightDrag({
    // Reads the sizes when it is called, so the limits follow the current window and the height is
    // the rendered one even before any resize. The ref is set by then, because the sheet is
    // rendered whether open or closed.
    measure: () => ({
      height: panel.current!.offsetHeight,
      min: WINDOW_SHARE.min * window.innerHeight,
      max: WINDOW_SHARE.max * window.innerHeight,
    }),
    onResize: setHeight,
  });

  const close = () => store.setState({ panelOpen: false });
  // The layer is told whether the panel is open, since the panel stays mounted and can't signal
  // closing by unmounting. The same close function serves the backdrop.
  useLayer(isOpen, close, { element: panel });

  // The stage looks for the panel's id, and lifts the image above it.
  return (
    <>
      {isOpen && (
        <button
          type="button"
          className="particle-panel-backdrop"
          aria-label={t('panel.close')}
          onClick={close}
        />
      )}
      <aside
        ref={panel}
        id="controlPanel"
        className="particle-panel"
        style={{ height }}
        aria-label={t('panel.title')}
        inert={!isOpen}
        data-bottom-bar={isOpen || undefined}
      >
        <div className="bottom-sheet-handle" onPointerDown={handle.onPointerDown} />
        <div className="particle-panel-sections">
          <SourceSection store={store} />
          <PanelSection label="图片组">
            <PanelRow columns={2}>
              <PanelButton disabled={!hasImage} onClick={() => onOpenImageGroups('save')}>
                保存图片组
              </PanelButton>
              <PanelButton onClick={() => onOpenImageGroups('load')}>读取图片组</PanelButton>
            </PanelRow>
            <p>保存会让你从当前空间选择图片，并记录完整粒子参数。</p>
          </PanelSection>
          <TemplateSection store={store} />
          <LookSections store={store} />
          <StageSections store={store} />
        </div>
      </aside>
    </>
  );
}
