/*
 * Renders the controls for the look and position of one subtitle. It keeps no copy of the cue:
 * values are read from the prop, and each control reports a patch with just the fields it changes,
 * so a control shows a new value once the parent passes an updated cue. The chosen art effect
 * decides which controls appear in the middle: style and effect for `none`, otherwise intensity
 * and variant sliders labelled for that effect.
 */
import { useTranslation } from 'react-i18next';
import {
  type MvSubtitle,
  SUBTITLE_ART_EFFECTS,
  SUBTITLE_EFFECTS,
  SUBTITLE_FONT_FAMILIES,
  SUBTITLE_STYLES,
} from '@/services/mv/model/timeline/subtitles';
import type { EditorTextKey } from '../editorApi';
import { type CuePatch, FONT_SIZE_RANGE, POSITION_X_RANGE, POSITION_Y_RANGE } from '../model/cueEdits';
import { ChoiceButtons, FieldPair, LabelledSlider, Picker } from './controls';

/**
 * Typed as a full record, so an art effect added to the type doesn't compile until it has a color
 * here. The upper-case form matches what the color input reports.
 */
const ART_EFFECT_DEFAULT_COLORS: Record<MvSubtitle['art_effect'], string> = {
  none: '#FFFFFF',
  ink: '#EEECE5',
  cinematic: '#EEE8DC',
  impact: '#F9F5EA',
  glitch: '#F5FBFF',
  collage: '#161414',
  vertical: '#E7D7BA',
};

/**
 * Fields whose values are numbers shown as percentages; each is also a key that a patch may carry.
 */
type PercentField = 'art_intensity' | 'art_variant' | 'position_x' | 'position_y';

export function CueAppearanceFields({
  cue,
  onUpdate,
}: {
  cue: MvSubtitle;
  onUpdate: (patch: CuePatch) => void;
}) {
  const { t } = useTranslation('aiMvVideo');

  // Only the text is rounded: a value of 42.6 reads 43%, while the slider and the patch keep the
  // fraction. Intensity and variant use the default range of 0 to 100; the positions pass their
  // own limits.
  const percentSlider = (labelKey: EditorTextKey, field: PercentField, range = { min: 0, max: 100 }) => (
    <LabelledSlider
      label={t(labelKey)}
      value={cue[field]}
      valueText={`${Math.round(cue[field])}%`}
      {...range}
      onChange={(value) => onUpdate({ [field]: value })}
    />
  );

  // Picking an art effect sends its default color in the same patch, so it replaces a color chosen
  // before, even on the way back to `none`. The color input works with lower-case hex, hence the
  // conversion in both directions.
  return (
    <>
      <FieldPair>
        <Picker
          label={t('subtitle_art_effect')}
          options={SUBTITLE_ART_EFFECTS}
          value={cue.art_effect}
          nameOf={(effect) => t(`subtitle_art_effect_${effect}`)}
          onChange={(art_effect) => onUpdate({ art_effect, color: ART_EFFECT_DEFAULT_COLORS[art_effect] })}
        />
        <Picker
          label={t('subtitle_font_family')}
          options={SUBTITLE_FONT_FAMILIES}
          value={cue.font_family}
          nameOf={(family) => t(`subtitle_font_family_${family}`)}
          onChange={(font_family) => onUpdate({ font_family })}
        />
      </FieldPair>
      {cue.art_effect === 'none' ? (
        <>
          <ChoiceButtons
            label={t('subtitle_style')}
            options={SUBTITLE_STYLES}
            value={cue.style}
            render={(style) => t(`subtitle_style_${style}`)}
            onChange={(style) => onUpdate({ style })}
          />
          <ChoiceButtons
            label={t('subtitle_effect')}
            options={SUBTITLE_EFFECTS}
            value={cue.effect}
            render={(effect) => t(`subtitle_effect_${effect}`)}
            onChange={(effect) => onUpdate({ effect })}
          />
        </>
      ) : (
        <FieldPair>
          {percentSlider(`subtitle_art_${cue.art_effect}_intensity`, 'art_intensity')}
          {percentSlider(`subtitle_art_${cue.art_effect}_variant`, 'art_variant')}
        </FieldPair>
      )}
      <FieldPair>
        <label className="mv-editor-field">
          <span>{t('subtitle_color')}</span>
          <input
            className="field"
            type="color"
            value={cue.color.toLowerCase()}
            onChange={({ target }) => onUpdate({ color: target.value.toUpperCase() })}
          />
        </label>
        <LabelledSlider
          label={t('subtitle_size')}
          value={cue.font_size}
          valueText={cue.font_size.toFixed(1)}
          {...FONT_SIZE_RANGE}
          step={0.1}
          onChange={(font_size) => onUpdate({ font_size })}
        />
      </FieldPair>
      <FieldPair>
        {percentSlider('subtitle_horizontal', 'position_x', POSITION_X_RANGE)}
        {percentSlider('subtitle_vertical', 'position_y', POSITION_Y_RANGE)}
      </FieldPair>
    </>
  );
}
