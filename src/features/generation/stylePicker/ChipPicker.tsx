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
  /** The user's own chips, which follow the options. */
  customChips?: readonly string[];
  /** Without it the user's own chips can be chosen, but neither added nor removed. */
  editing?: CustomChipInputProps & { onRemove: (text: string) => void };
  /** Badges for the first, second, … value of the selection. */
  ranks?: readonly string[];
  showChecks?: boolean;
}

/** A row of chips. What a tap does to the selection is the caller's rule. */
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
