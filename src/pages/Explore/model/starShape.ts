/*
 * Works out the sizes and opacities for drawing one star from its tier and current light. It is a
 * pure calculation, run anew for each star and frame. Tiers 3 and 4 share one set of formulas,
 * tiers 1 and 2 a smaller one, and lower limits keep faint stars visible.
 */
import { TIERS, type Tier } from './sky';

const LOOKS = {
  1: { brightness: 0.28, minAlpha: 0.2, rayCount: 8 },
  2: { brightness: 0.4, minAlpha: 0.28, rayCount: 10 },
  3: { brightness: 0.55, minAlpha: 0.35, rayCount: 12 },
  4: { brightness: 0.7, minAlpha: 0.35, rayCount: 12 },
};

export interface StarLight {
  glow: number;
  /** The brightness for its depth, from 0.3 to 1. */
  depthFactor: number;
  /** Both swing between 0 and 1. */
  twinkle: number;
  pulse: number;
}

/** Lengths are in pixels. */
export function starShape(tier: Tier, { glow: ownGlow, depthFactor, twinkle, pulse }: StarLight) {
  const { brightness, minAlpha, rayCount } = LOOKS[tier];
  const { radiusPx } = TIERS[tier];
  // Depth dims the glow first, and this dimmed value is used for everything below and returned.
  const glow = ownGlow * depthFactor;
  // A tier 4 star with glow 0.25, full depth factor and twinkle 0.5 gets 0.74 + 0.2375, about
  // 0.98.
  const alpha = Math.max(minAlpha, (brightness + 0.08 * twinkle) * depthFactor + 0.95 * glow);
  const common = {
    glow,
    rayCount,
    rayWidth: 0.5 + 0.9 * glow + 0.06 * radiusPx,
    haloAlpha: Math.max(alpha, 0.38),
  };

  if (tier >= 3) {
    // The second value is the minimum: a dark tier 3 star would have 7.5 * 0.28 = 2.1 px, and gets
    // 3.
    const haloRadius = Math.max(
      radiusPx * (0.28 + 0.5 * glow + 0.04 * pulse),
      (tier === 3 ? 3 : 4.4) + 1.2 * glow,
    );
    return {
      ...common,
      rayLength: radiusPx * (1.6 + 3.5 * glow) + 1.2 * pulse,
      rayAlpha: alpha * (0.3 + 0.75 * glow),
      haloRadius,
      coreRadius: Math.max(0.35 * haloRadius, 0.95),
    };
  }
  const small =
    tier === 1
      ? { reach: 0.35 + 0.8 * glow, rayShare: 0.12 + 0.26 * glow, minHalo: 1.1 + 0.7 * glow, minCore: 0.85 }
      : { reach: 0.7 + 1.2 * glow, rayShare: 0.18 + 0.4 * glow, minHalo: 1.8 + 1.15 * glow, minCore: 0.95 };
  // For a dark tier 2 star the formula gives 4 * 0.14 = 0.56 px, so the minimum of 1.8 applies.
  const haloRadius = Math.max(radiusPx * (0.14 + 0.22 * glow + 0.02 * pulse), small.minHalo);
  return {
    ...common,
    rayLength: radiusPx * (1.05 + 1.9 * glow) * small.reach + 0.35 * pulse,
    rayAlpha: alpha * small.rayShare * (1 + 0.2 * glow),
    haloRadius,
    coreRadius: Math.max(0.48 * haloRadius, small.minCore),
  };
}
