/*
 * Shows one button for each aspect ratio, with a small box drawn in that ratio.
 */
import { MV_ASPECT_RATIOS, type MvAspectRatio } from '@/services/mv/model/aspectRatios';
import './RatioPicker.css';

interface RatioPickerProps {
  /**
   * A string with no matching ratio, such as the empty one before a choice, leaves all buttons
   * unpressed.
   */
  value: string;
  disabled: boolean;
  onChange(ratio: MvAspectRatio): void;
}

const LONG_SIDE_PX = 42;

export function RatioPicker({ value, disabled, onChange }: RatioPickerProps) {
  return (
    <div className="mv-ratio-picker">
      {MV_ASPECT_RATIOS.map(({ id, label, w, h }) => {
        // Scales the longer side to 42 px. For 16 by 9 the factor is 42 / 16 = 2.625, so the box
        // is 42 px wide and 23.625, rounded to 24 px, high.
        const scale = LONG_SIDE_PX / Math.max(w, h);
        return (
          <button
            key={id}
            type="button"
            aria-pressed={id === value}
            disabled={disabled}
            onClick={() => onChange(id)}
          >
            <span style={{ width: Math.round(w * scale), height: Math.round(h * scale) }} />
            {label}
          </button>
        );
      })}
    </div>
  );
}
