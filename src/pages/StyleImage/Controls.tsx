import { useTranslation } from 'react-i18next';
import { Slider } from '@/components/controls/Slider/Slider';
import { Switch } from '@/components/controls/Switch/Switch';
import { ChoiceGroup } from '@/features/generation/images/ChoiceGroup';
import { StudioSection } from '@/features/generation/images/Studio';
import {
  PIXEL_PALETTES,
  PIXEL_PRESETS,
  PIXEL_SHAPES,
  type PixelArtParams,
  type PixelPreset,
} from './model/params';
import './Controls.css';

interface RowProps<Value> {
  label: string;
  value: Value;
  onChange(value: Value): void;
}

const SIZE_RANGE = { min: 2, max: 64 };
const ADJUSTMENT_RANGE = { min: -100, max: 100 };
const ADJUSTMENTS = ['brightness', 'contrast', 'saturation'] as const;

function SliderRow({ unit = '', ...slider }: RowProps<number> & { min: number; max: number; unit?: string }) {
  const valueText = `${slider.value}${unit}`;
  return (
    <div>
      <p className="style-slider-label" aria-hidden="true">
        {slider.label}
        <span>{valueText}</span>
      </p>
      <Slider {...slider} valueText={valueText} className="style-slider" />
    </div>
  );
}

function ColorRow({ label, value, onChange }: RowProps<string>) {
  return (
    <label className="style-color">
      {label}
      <input type="color" value={value} onChange={(event) => onChange(event.target.value)} />
    </label>
  );
}

/** The palette as stripes. The free one has no colours of its own and shows the style sheet's spectrum. */
function Swatch({ preset }: { preset: PixelPreset }) {
  const colors = [...new Set(PIXEL_PALETTES[preset])];
  const stripes = colors.map((color, index) => `${color} 0 ${((index + 1) / colors.length) * 100}%`).join();
  return (
    <span
      className="style-swatch"
      style={stripes ? { background: `linear-gradient(90deg, ${stripes})` } : undefined}
    />
  );
}

interface ControlsProps {
  params: PixelArtParams;
  onChange(patch: Partial<PixelArtParams>): void;
}

export function Controls({ params, onChange }: ControlsProps) {
  const { t } = useTranslation('styleImage');
  const bind = <Name extends keyof PixelArtParams>(name: Name) => ({
    value: params[name],
    onChange: (value: PixelArtParams[Name]) => onChange({ [name]: value }),
  });

  const bindSwitch = (name: 'dithering' | 'edgeDetect' | 'showGrid') => ({
    checked: params[name],
    onChange: bind(name).onChange,
  });

  return (
    <>
      <StudioSection title={t('sec_presets')}>
        <ChoiceGroup
          label={t('sec_presets')}
          options={PIXEL_PRESETS}
          columns={2}
          renderOption={(preset) => (
            <span className="style-preset">
              <Swatch preset={preset} />
              {t(`preset_${preset}`)}
            </span>
          )}
          {...bind('preset')}
        />
      </StudioSection>
      <StudioSection title={t('sec_core')}>
        <SliderRow label={t('pixel_size')} unit="px" {...SIZE_RANGE} {...bind('pixelSize')} />
        {params.preset === 'free' && (
          <SliderRow label={t('color_count')} {...SIZE_RANGE} {...bind('colorCount')} />
        )}
      </StudioSection>
      <StudioSection title={t('sec_shape')}>
        <ChoiceGroup
          label={t('sec_shape')}
          options={PIXEL_SHAPES}
          renderOption={(shape) => (
            <>
              <span className="style-shape" data-shape={shape} />
              {t(`shape_${shape}`)}
            </>
          )}
          {...bind('shape')}
        />
      </StudioSection>
      <StudioSection title={t('sec_adjust')}>
        {ADJUSTMENTS.map((name) => (
          <SliderRow key={name} label={t(name)} {...ADJUSTMENT_RANGE} {...bind(name)} />
        ))}
      </StudioSection>
      <StudioSection title={t('sec_effects')}>
        <div>
          <Switch label={t('dithering')} {...bindSwitch('dithering')} />
          <Switch label={t('edge_detect')} {...bindSwitch('edgeDetect')} />
          {params.edgeDetect && <ColorRow label={t('edge_color')} {...bind('edgeColor')} />}
          <Switch label={t('show_grid')} {...bindSwitch('showGrid')} />
          <ColorRow label={t('background_color')} {...bind('backgroundColor')} />
        </div>
      </StudioSection>
    </>
  );
}
