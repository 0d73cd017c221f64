/*
 * Shows a primary action button whose price is worked out from a membership rule, or from a
 * default while there is no rule.
 */
import type { ComponentProps } from 'react';
import { useTranslation } from 'react-i18next';
import type { useMembershipRules } from '@/services/membership/hooks';
import { formatPointsCost } from '@/services/membership/prices';
import { ActionButton } from '../controls/ActionButton';

/**
 * Derived from the hook's return type, so it follows any change there.
 */
export type PriceRule = ReturnType<ReturnType<typeof useMembershipRules>['getActionRule']>;

interface PricedButtonProps extends ComponentProps<'button'> {
  rule: PriceRule;
  /** The price while `rule` isn't known. */
  defaultPoints: number;
}

export function PricedButton({ rule, defaultPoints, ...attributes }: PricedButtonProps) {
  const { language } = useTranslation('aiMvVideo').i18n;
  // `??` falls back on null and undefined alone, so a rule with 0 points keeps its price of 0 and
  // doesn't get the default.
  const price = formatPointsCost(rule?.unit_points ?? defaultPoints, {
    multiplier: rule?.pricing_multiplier,
    language,
  });
  return <ActionButton primary price={price} {...attributes} />;
}
