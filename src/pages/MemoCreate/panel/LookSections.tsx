import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import {
  isGlowBlend,
  isGridAligned,
  type ParticleParams,
  withDefaultParams,
} from '@/features/particles/model/params';
import { changeLook, resetView } from '../editor/look';
import { currentImage, type EditorStore } from '../editor/state';
import {
  PARAM_SLIDERS,
  type ParamSlider,
  PIXEL_STYLES,
  pixelStyleParams,
  TEXTURE_STYLES,
} from '../model/controls';
import { DragSlider } from './DragSlider';
import { PanelButton, PanelRow, PanelSection } from './PanelSection';

/** The controls of the current image's look; all disabled on an empty canvas. */
export function LookSections({ store }: { store: EditorStore }) {
  const { t } = useTranslation('memo');
  const params = useStore(store, (state) => currentImage(state)?.params);
  const look = withDefaultParams(params ?? {});

  const sliders = (...fields: (keyof typeof PARAM_SLIDERS)[]) =>
    fields.map((field) => {
      const range: ParamSlider = PARAM_SLIDERS[field];
      return (
        <DragSlider
          key={field}
          label={t(`panel.p_${field}`)}
          value={params?.[field] ?? range.fallback ?? range.min}
          range={range}
          disabled={!params}
          onChange={(value) => changeLook(store, { [field]: value })}
        />
      );
    });

  const choice = (label: string, isOn: boolean, change: Partial<ParticleParams>) => (
    <PanelButton key={label} aria-pressed={isOn} disabled={!params} onClick={() => changeLook(store, change)}>
      {label}
    </PanelButton>
  );
  const toggle = (label: string, field: keyof ParticleParams, isOn: boolean) =>
    choice(label, isOn, { [field]: isOn ? 0 : 1 });

  return (
    <>
      <PanelSection label={t('panel.render')}>{sliders('pointSize', 'exposure', 'density')}</PanelSection>
      <PanelSection label={t('panel.pixel_grid')}>
        <PanelRow columns={4}>
          {PIXEL_STYLES.map((name, index) =>
            choice(t(`panel.pixel_${name}`), look.pixelStyle === index, pixelStyleParams(index)),
          )}
        </PanelRow>
        {sliders('pixelGap')}
        <PanelRow columns={2}>
          {toggle(t('panel.pixel_glow'), 'pixelGlow', isGlowBlend(look))}
          {toggle(t('panel.pixel_align'), 'pixelAlign', isGridAligned(look))}
        </PanelRow>
        <p>{t('panel.pixel_hint')}</p>
      </PanelSection>
      <PanelSection label={t('panel.dispersion')}>
        {sliders('dustScatter', 'planarSpread', 'inwardSpread', 'flameExtend', 'dispersion')}
      </PanelSection>
      <PanelSection label={t('panel.flow')}>
        {sliders('waveAmp', 'waveFreq', 'speed', 'waveDamp')}
      </PanelSection>
      <PanelSection label={t('panel.texture')}>
        <PanelRow columns={5}>
          {TEXTURE_STYLES.map((name, index) =>
            choice(t(`panel.tex_${name}`), look.textureStyle === index, { textureStyle: index }),
          )}
        </PanelRow>
        {sliders('textureAmount')}
      </PanelSection>
      <PanelSection label={t('panel.color')}>{sliders('contrast', 'colorShift')}</PanelSection>
      <PanelSection label={t('panel.view')}>
        {sliders('cameraDistance')}
        <PanelRow columns={1}>
          <PanelButton disabled={!params} onClick={() => resetView(store)}>
            ↻ {t('panel.reset_view')}
          </PanelButton>
        </PanelRow>
      </PanelSection>
    </>
  );
}
