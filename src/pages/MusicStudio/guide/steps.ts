import { guideAnchor } from '../model/tools';

const FRAME = {
  cardWidth: 334,
  cardHeight: 206,
  cardMinTop: 58,
  cardBottomInset: 28,
  gapAbove: 30,
  gapBelow: 34,
  topWithoutTarget: 0.46,
} as const;

const SMALL_ENTRY = { ...FRAME, minSpotlight: 142, margin: 14, radius: 20 } as const;
const LARGE_ENTRY = { ...FRAME, minSpotlight: 154, margin: 16, radius: 24 } as const;

export const MUSIC_STUDIO_GUIDE_STEPS = [
  { ...SMALL_ENTRY, anchor: guideAnchor('compose'), texts: 'step_compose', placement: 'below' },
  { ...SMALL_ENTRY, anchor: guideAnchor('cover'), texts: 'step_cover', placement: 'above' },
  {
    ...LARGE_ENTRY,
    anchor: guideAnchor('stem-mixer'),
    texts: 'step_mixer',
    placement: 'below',
    margin: 18,
    cardHeight: 232,
  },
  { ...LARGE_ENTRY, anchor: guideAnchor('audio-lab'), texts: 'step_audio', placement: 'above' },
] as const;
