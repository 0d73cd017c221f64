import { type CSSProperties, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { borrowFocus } from '@/lib/dom/borrowFocus';
import { classNames } from '@/lib/dom/classNames';
import { useDismiss } from '@/lib/react/useDismiss';
import type { AudioEffect } from '../../effects/useAudioEffect';
import {
  AUDIO_EFFECT_PRESETS,
  formatSliderValue,
  intensityToSlider,
  SLIDER_STEPS,
  sliderToIntensity,
} from '../../model/audioEffects';
import { placeAudioEffectMenu } from '../../model/effectMenuPlacement';
import { Icon } from '../Icon';

interface AudioEffectMenuProps {
  effect: AudioEffect;
  trigger: RefObject<HTMLElement | null>;
  onClose(): void;
}

export function AudioEffectMenu({ effect, trigger, onClose }: AudioEffectMenuProps) {
  const { t } = useTranslation('common');
  const menu = useRef<HTMLDivElement>(null);
  const [placement, setPlacement] = useState<CSSProperties>();
  useDismiss(menu, true, onClose, trigger);
  useEffect(() => borrowFocus(menu.current!), []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the preset's slider changes the menu's height.
  useLayoutEffect(() => {
    function place(): void {
      if (!trigger.current || !menu.current) return;
      const viewport = { width: window.innerWidth, height: window.innerHeight };
      setPlacement(
        placeAudioEffectMenu(trigger.current.getBoundingClientRect(), menu.current.scrollHeight, viewport),
      );
    }
    place();
    const listening = new AbortController();
    window.addEventListener('resize', place, { signal: listening.signal });
    window.addEventListener('scroll', place, { capture: true, signal: listening.signal });
    return () => listening.abort();
  }, [trigger, effect.preset]);

  return createPortal(
    <div
      ref={menu}
      className="gmp-audio-effect-menu"
      style={placement}
      role="menu"
      aria-label={t('player.audio_effect_menu')}
    >
      {AUDIO_EFFECT_PRESETS.map(({ key, labelKey, descriptionKey }) => {
        const isCurrent = key === effect.preset;
        return (
          <div key={key} className="gmp-audio-effect-row">
            <button
              type="button"
              className={classNames('gmp-audio-effect-option', isCurrent && 'active')}
              role="menuitemradio"
              aria-checked={isCurrent}
              onClick={() => {
                effect.setPreset(key);
                if (key === 'off') onClose();
              }}
            >
              <span className="gmp-audio-effect-option-main">
                <span className="gmp-audio-effect-option-name">{t(labelKey)}</span>
                <span className="gmp-audio-effect-option-desc">{t(descriptionKey)}</span>
              </span>
              {isCurrent && <Icon name="check" size={16} className="gmp-audio-effect-check" />}
            </button>
            {isCurrent && key !== 'off' && <IntensitySlider effect={effect} />}
          </div>
        );
      })}
    </div>,
    document.body,
  );
}

function IntensitySlider({ effect }: { effect: AudioEffect }) {
  const { t } = useTranslation('common');
  const value = intensityToSlider(effect.intensity);
  const percent = ((value + SLIDER_STEPS) / (2 * SLIDER_STEPS)) * 100;
  const fillFromMiddle = {
    '--gmp-audio-effect-level': `${percent}%`,
    '--gmp-audio-effect-fill-start': `${Math.min(percent, 50)}%`,
    '--gmp-audio-effect-fill-end': `${Math.max(percent, 50)}%`,
  } as CSSProperties;

  return (
    <div className="gmp-audio-effect-slider">
      <div className="gmp-audio-effect-slider-head">
        <span className="gmp-audio-effect-slider-label">{t('player.audio_effect_intensity_weak')}</span>
        <span className="gmp-audio-effect-slider-value" aria-live="polite">
          {formatSliderValue(value)}
        </span>
        <span className="gmp-audio-effect-slider-label">{t('player.audio_effect_intensity_strong')}</span>
      </div>
      <div className="gmp-audio-effect-range" style={fillFromMiddle}>
        <input
          type="range"
          min={-SLIDER_STEPS}
          max={SLIDER_STEPS}
          value={value}
          aria-label={t('player.audio_effect_intensity')}
          aria-valuetext={formatSliderValue(value)}
          onChange={(event) => effect.setIntensity(sliderToIntensity(event.target.valueAsNumber))}
        />
        <span className="gmp-audio-effect-range-mid" aria-hidden="true">
          0
        </span>
      </div>
    </div>
  );
}
