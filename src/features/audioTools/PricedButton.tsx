import { useTranslation } from 'react-i18next';
import { useMembershipRules } from '@/services/membership/hooks';
import { formatPointsCost } from '@/services/membership/prices';
import './PricedButton.css';

interface PricedButtonProps {
  label: string;
  action: 'audio.export' | 'audio.separate';
  showPrice?: boolean;
  /** What the price is for, after a slash. */
  unit?: string;
  disabled: boolean;
  onClick: () => void;
}

/** The main button of a paid action. No price shows until its rule is known. */
export function PricedButton({
  label,
  action,
  showPrice = true,
  unit,
  disabled,
  onClick,
}: PricedButtonProps) {
  const { i18n } = useTranslation('common');
  const rule = useMembershipRules().getActionRule(action);
  const price = formatPointsCost(rule?.unit_points, {
    language: i18n.language,
    multiplier: rule?.pricing_multiplier,
  });
  return (
    <button
      type="button"
      className="button button--primary priced-button"
      disabled={disabled}
      onClick={onClick}
    >
      {label} {showPrice && price && <small>{unit ? `${price}/${unit}` : price}</small>}
    </button>
  );
}
