/**
 * Describes the stops of the page's guided tour in their order, each with its anchor, its text key
 * and the layout values that it shares with the others.
 */
const SMALL_TARGET = {
  placement: 'above',
  minSpotlight: 92,
  margin: 10,
  radius: 20,
  mayOverhang: true,
  cardWidth: 306,
  cardHeight: 250,
  cardMinTop: 68,
  cardBottomInset: 0,
  gapAbove: 36,
  gapBelow: 56,
  topWithoutTarget: 0.5,
} as const;

/**
 * Fields after the spread replace the shared ones, so the upload step has a spotlight of at least
 * 180 instead of 92.
 */
export const MEMO_GUIDE_STEPS = [
  {
    ...SMALL_TARGET,
    anchor: 'memo-upload',
    text: 'guide.step_upload',
    placement: 'middle',
    minSpotlight: 180,
    margin: 14,
  },
  { ...SMALL_TARGET, anchor: 'memo-params', text: 'guide.step_params', cardWidth: 324 },
  { ...SMALL_TARGET, anchor: 'memo-capture', text: 'guide.step_capture', margin: 18, radius: 48 },
  { ...SMALL_TARGET, anchor: 'memo-vault', text: 'guide.step_vault' },
] as const;
