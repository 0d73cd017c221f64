import { useTranslation } from 'react-i18next';
import { useImageQueuePricing } from '@/features/generation/useImageQueuePricing';
import type { ImageQueue } from '@/services/media/model/imageQueues';
import { useMembershipRules } from '@/services/membership/hooks';
import { formatPointsCost } from '@/services/membership/prices';

/**
 * Price texts. Each call of this hook loads the prices, so a panel calls it once and passes the result on.
 */
export function usePrices() {
  const { t, i18n } = useTranslation('aiMvVideo');
  const { getActionRule } = useMembershipRules();
  const imagePoints = useImageQueuePricing();
  const format = (points: unknown, action: string, quantity = 1) =>
    formatPointsCost(points, {
      quantity,
      language: i18n.language,
      multiplier: getActionRule(action)?.pricing_multiplier,
    });

  return {
    /** `defaultPoints` apply while the price isn't known. */
    ofAction: (action: string, defaultPoints: number): string =>
      format(getActionRule(action)?.unit_points ?? defaultPoints, action),
    /** While the model's price isn't known, a text that says so. */
    ofImages: (action: string, model: ImageQueue, quantity = 1): string =>
      format(imagePoints[model], action, quantity) || t('video_cost_pending'),
    multiplierOf: (action: string) => getActionRule(action)?.pricing_multiplier,
    knowsImagePrice: (model: ImageQueue): boolean => imagePoints[model] !== undefined,
  };
}

export type Prices = ReturnType<typeof usePrices>;
