import { useTranslation } from 'react-i18next';
import { ANY_STYLE_VALUE } from '@/services/music/musicStyles/vocabulary';
import { CustomChipInput, type CustomChipInputProps } from './CustomChipInput';
import { CheckIcon, RemoveIcon } from './icons';
import type { ChipOption } from './labels';
import './Chips.css';

interface ChipPickerProps {
  label: string;
  options: readonly ChipOption[];
  selected: readonly string[];
  onSelect: (value: string) => void;
  /** The user's own chips, shown after the options. */
  customChips?: readonly string[];
  /** Without it, the user's own chips can be selected, but neither added nor removed. */
  editing?: CustomChipInputProps & { onRemove: (text: string) => void };
  /** Badges for the first, second, … selected value. */
  ranks?: readonly string[];
  showChecks?: boolean;
}

/** A row of chips. The caller decides how a tap changes the selection. */
export function ChipPicker({
  label,
  options,
  selected,
  onSelect,
  customChips = [],
  editing,
  ranks = [],
  showChecks = false,
}: ChipPickerProps) {
  const { t } = useTranslation('common');

  function chip(option: ChipOption) {
    const { value } = option;
    const isAny = value === ANY_STYLE_VALUE;
    const isSelected = selected.includes(value);
    const rank = !isAny && ranks[selected.indexOf(value)];
    return (
      <button
        key={value}
        type="button"
        className={isAny ? 'style-chip style-chip--any' : 'style-chip'}
        data-tint={option.tint}
        aria-pressed={isSelected}
        onClick={() => onSelect(value)}
      >
        {showChecks && isSelected && !isAny && <CheckIcon size={12} />}
        {option.label} {option.secondLabel && <small>{option.secondLabel}</small>}
        {rank && <span className="style-chip-rank">{rank}</span>}
      </button>
    );
  }

  return (
    <fieldset className="style-chips" aria-label={label}>
      {options.map(chip)}
      {customChips.map((text) => (
        <span key={text} className="style-chip-custom">
          {chip({ value: text, label: text })}
          {editing && (
            <button
              type="button"
              className="style-chip-remove"
              aria-label={`${t('btn.remove')} ${text}`}
              onClick={() => editing.onRemove(text)}
            >
              <RemoveIcon />
            </button>
          )}
        </span>
      ))}
      {editing && <CustomChipInput {...editing} label={t('btn.custom')} />}
    </fieldset>
  );
}
