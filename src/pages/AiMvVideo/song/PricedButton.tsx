import type { ComponentProps } from 'react';
import { useTranslation } from 'react-i18next';
import type { useMembershipRules } from '@/services/membership/hooks';
import { formatPointsCost } from '@/services/membership/prices';

export type PriceRule = ReturnType<ReturnType<typeof useMembershipRules>['getActionRule']>;

interface PricedButtonProps extends ComponentProps<'button'> {
  rule: PriceRule;
  /** Shown while no rule is known. */
  defaultPoints: number;
}

export function PricedButton({ rule, defaultPoints, children, ...attributes }: PricedButtonProps) {
  const { language } = useTranslation('aiMvVideo').i18n;
  const price = formatPointsCost(rule?.unit_points ?? defaultPoints, {
    multiplier: rule?.pricing_multiplier,
    language,
  });
  return (
    <button type="button" className="button button--primary mv-song-priced" {...attributes}>
      {children}
      {price && <small>{price}</small>}
    </button>
  );
}
