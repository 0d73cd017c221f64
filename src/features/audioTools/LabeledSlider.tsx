import type { CSSProperties } from 'react';
import { Slider, type SliderProps } from '@/components/controls/Slider/Slider';
import './LabeledSlider.css';

interface LabeledSliderProps extends SliderProps {
  valueText: string;
  color?: string;
  /**
   * Called at the start of every pointer or key press, before any change, even if the value
   * then stays the same.
   */
  onPress?: () => void;
}

export function LabeledSlider({ color, onPress, ...slider }: LabeledSliderProps) {
  return (
    <div className="labeled-slider" style={{ '--slider-color': color } as CSSProperties}>
      <p aria-hidden="true">
        {slider.label} <b>{slider.valueText}</b>
      </p>
      <div onPointerDownCapture={onPress} onKeyDownCapture={({ repeat }) => !repeat && onPress?.()}>
        <Slider {...slider} />
      </div>
    </div>
  );
}
