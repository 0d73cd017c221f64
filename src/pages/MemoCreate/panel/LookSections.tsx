/*
 * Builds the sliders and buttons that edit the look of the current image. What they show is read
 * from the editor store, and what they change goes back through changeLook, which gets just the
 * changed parameters. Sliders subscribe one by one, while the buttons share one subscription made
 * in the parent.
 */
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import {
  isGlowBlend,
  isGridAligned,
  type ParticleParams,
  withDefaultParams,
} from '@/features/particles/model/params';
import { changeLook, resetView } from '../editor/look';
import { currentImage, type EditorState, type EditorStore } from '../editor/state';
import {
  PARAM_SLIDERS,
  type ParamSlider,
  PIXEL_STYLES,
  pixelStyleParams,
  TEXTURE_STYLES,
} from '../model/controls';
import { DragSlider } from './DragSlider';
import { PanelButton, PanelRow, PanelSection } from './PanelSection';

/**
 * Limits the fields to those that have a range, so a misspelt name in the lists below doesn't
 * compile.
 */
type SliderField = keyof typeof PARAM_SLIDERS;

/** Subscribes to its own value, so that a drag renders only this slider and not the whole panel. */
function LookSlider({ store, field }: { store: EditorStore; field: SliderField }) {
  const { t } = useTranslation('memo');
  // Undefined without an image, or when the image's parameters lack this field. The slider then
  // shows the range's fallback, or its minimum if there is none.
  const value = useStore(store, (state) => currentImage(state)?.params[field]);
  const hasImage = useStore(store, (state) => state.images.length > 0);
  const range: ParamSlider = PARAM_SLIDERS[field];
  return (
    <DragSlider
      label={t(`panel.p_${field}`)}
      value={value ?? range.fallback ?? range.min}
      range={range}
      disabled={!hasImage}
      onChange={(next) => changeLook(store, { [field]: next })}
    />
  );
}

/**
 * Gathers what the buttons need to know. Missing parameters are filled with defaults first, so
 * that an image that stores only some of them still has a pixel and a texture style to highlight.
 */
function choicesOf(state: EditorState) {
  const params = currentImage(state)?.params;
  const look = withDefaultParams(params ?? {});
  return {
    disabled: !params,
    pixelStyle: look.pixelStyle,
    textureStyle: look.textureStyle,
    isGlowing: isGlowBlend(look),
    isAligned: isGridAligned(look),
  };
}

/** The controls of the current image's look; all disabled on an empty canvas. */
export function LookSections({ store }: { store: EditorStore }) {
  const { t } = useTranslation('memo');
  // choicesOf returns a new object at each call. The shallow comparison looks at its five fields
  // instead, so a store change that leaves them equal, such as a slider's drag, doesn't render all
  // sections again.
  const { disabled, pixelStyle, textureStyle, isGlowing, isAligned } = useStore(store, useShallow(choicesOf));

  const sliders = (...fields: SliderField[]) =>
    fields.map((field) => <LookSlider key={field} store={store} field={field} />);

  // A pressed button is one whose place in PIXEL_STYLES or TEXTURE_STYLES equals the image's
  // number. Reordering either list therefore changes which style an image's number highlights.
  const choice = (label: string, isOn: boolean, change: Partial<ParticleParams>) => (
    <PanelButton
      key={label}
      aria-pressed={isOn}
      disabled={disabled}
      onClick={() => changeLook(store, change)}
    >
      {label}
    </PanelButton>
  );
  // Writes the opposite of what is shown, as 0 or 1. The shown state comes from isGlowBlend and
  // isGridAligned, not from comparing the raw field here.
  const toggle = (label: string, field: keyof ParticleParams, isOn: boolean) =>
    choice(label, isOn, { [field]: isOn ? 0 : 1 });

  return (
    <>
      <PanelSection label={t('panel.render')}>{sliders('pointSize', 'exposure', 'density')}</PanelSection>
      <PanelSection label={t('panel.pixel_grid')}>
        <PanelRow columns={4}>
          {PIXEL_STYLES.map((name, index) =>
            choice(t(`panel.pixel_${name}`), pixelStyle === index, pixelStyleParams(index)),
          )}
        </PanelRow>
        {sliders('pixelGap')}
        <PanelRow columns={2}>
          {toggle(t('panel.pixel_glow'), 'pixelGlow', isGlowing)}
          {toggle(t('panel.pixel_align'), 'pixelAlign', isAligned)}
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
            choice(t(`panel.tex_${name}`), textureStyle === index, { textureStyle: index }),
          )}
        </PanelRow>
        {sliders('textureAmount')}
      </PanelSection>
      <PanelSection label={t('panel.color')}>{sliders('contrast', 'colorShift')}</PanelSection>
      <PanelSection label={t('panel.view')}>
        {sliders('cameraDistance')}
        <PanelRow columns={1}>
          <PanelButton disabled={disabled} onClick={() => resetView(store)}>
            ↻ {t('panel.reset_view')}
          </PanelButton>
        </PanelRow>
      </PanelSection>
    </>
  );
}
