import type { CSSProperties } from 'react';
import { Slider, type SliderProps } from '@/components/controls/Slider/Slider';
import './LabeledSlider.css';

interface LabeledSliderProps extends SliderProps {
  valueText: string;
  color?: string;
  /** At every press on the slider, also one that never moves it. */
  onPress?: () => void;
}

export function LabeledSlider({ color, onPress, ...slider }: LabeledSliderProps) {
  return (
    <div className="labeled-slider" style={{ '--slider-color': color } as CSSProperties}>
      <p aria-hidden="true">
        {slider.label} <b>{slider.valueText}</b>
      </p>
      <div onPointerDown={onPress}>
        <Slider {...slider} />
      </div>
    </div>
  );
}
