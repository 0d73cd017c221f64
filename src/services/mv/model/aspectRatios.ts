/**
 * Holds the MV frame shapes, whose literal ids also form the union type below.
 */
export const MV_ASPECT_RATIOS = [
  { id: '16:9', label: '16:9', w: 16, h: 9 },
  { id: '9:16', label: '9:16', w: 9, h: 16 },
] as const;

export type MvAspectRatio = (typeof MV_ASPECT_RATIOS)[number]['id'];
