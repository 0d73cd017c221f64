/** The art effects of subtitles in numbers. Lengths are in em, angles in degrees. */
import {
  artFade,
  cueProgress,
  easeOutBack,
  glyphHash,
  glyphReveal,
  impactPulse,
  mixHexColor,
  smoothStep,
  splitGlyphs,
} from './subtitleMotion';
import type { MvSubtitle } from './subtitles';

/** How a glyph or a layer is drawn: turned, scaled and skewed in place, and then moved. */
export interface Pose {
  x?: number;
  y?: number;
  skew?: number;
  scaleX?: number;
  /** Like `scaleX` by default. */
  scaleY?: number;
  turn?: number;
  opacity?: number;
  blur?: number;
}

/** Inputs of `glyphHash`, one for each property that varies randomly between glyphs. */
const CHANNEL = { ink: 71, tilt: 11, scatterX: 23, scatterY: 37 };

const COLLAGE_PALETTE = [
  { paper: '#ECE5D6', ink: '#161414' },
  { paper: '#B73945', ink: '#FFF7E8' },
  { paper: '#1B5761', ink: '#F6EDDA' },
  { paper: '#D6AA54', ink: '#251A12' },
  { paper: '#222329', ink: '#F1EADB' },
  { paper: '#E4D8BD', ink: '#411D22' },
] as const;

/** One frame of an art cue. All numbers are from 0 to 1. */
export function artFrame(cue: MvSubtitle, time: number) {
  // Times outside the cue are held at 0 or 1, so a frame can be computed for any time.
  const progress = cueProgress(cue, time);
  return {
    cue,
    glyphs: splitGlyphs(cue.text),
    progress,
    fade: artFade(progress),
    intensity: cue.art_intensity / 100,
    variant: cue.art_variant / 100,
  };
}

export type ArtFrame = ReturnType<typeof artFrame>;

export function inkArt({ cue, glyphs, progress, fade, intensity, variant }: ArtFrame) {
  const reveal = smoothStep(0.05, 0.48, progress);
  // Opacity rises between the two given shares of the cue. Intensity is a factor, so at 0 no
  // splash shows.
  const splash = (from: number, to: number, strength: number, scale: number): Pose => ({
    opacity: smoothStep(from, to, progress) * fade * intensity * strength,
    scaleX: scale,
  });
  // Grows with the reveal: at intensity 0.6 the scale goes from 0.3 to 0.3 + 0.4 + 0.3 = 1.
  const largeSplash = 0.3 + reveal * (0.4 + 0.5 * intensity);
  return {
    /** The share of the line, from the left, that shows. */
    reveal,
    drop: (1 - reveal) * 0.1,
    color: mixHexColor(cue.color, '#777873', 0.62 * variant),
    weight: Math.round(760 - 170 * variant),
    wideWash: { opacity: reveal * fade * (0.12 + 0.24 * intensity), stretch: 0.72 + 0.3 * intensity },
    narrowWash: { opacity: reveal * fade * (0.08 + 0.18 * intensity), stretch: 0.48 + 0.34 * variant },
    splashes: [
      splash(0.22, 0.56, 1, largeSplash),
      splash(0.3, 0.62, 1, largeSplash),
      splash(0.26, 0.6, 0.8, 0.2 + reveal * (0.35 + 0.35 * variant)),
      splash(0.34, 0.7, 0.72, 0.2 + reveal * (0.28 + 0.42 * variant)),
    ],
    shadow: { opacity: 0.28 + 0.48 * intensity, blur: 0.035 + 0.09 * intensity },
    // The grain comes from the text and the index, not from the time, so a glyph keeps its shape
    // from frame to frame. At variant 0 the distortions vanish: the shift and skew are 0 and both
    // scales are 1.
    glyph(index: number): Pose {
      const grain = glyphHash(cue.text, index, CHANNEL.ink);
      return {
        opacity: glyphReveal(progress, index, glyphs.length, 0.04, 0.3) * (1 - 0.22 * variant * grain),
        y: (grain - 0.5) * 0.08 * variant,
        skew: (-5 - 5 * grain) * variant,
        scaleX: 1 - variant * (0.08 + 0.1 * grain),
        scaleY: 1 + variant * (0.04 + 0.07 * grain),
      };
    },
  };
}

/** The gap opens while the line appears. */
const cinematicGap = (intensity: number, settled: number): number =>
  0.02 + settled * (0.05 + 0.25 * intensity);

/**
 * The gap and the blur follow `settled` for the line as a whole, while the glyphs appear one after
 * another. `fittingFontSize` uses the same gap function, so a change to the gap also changes the
 * font size.
 */
export function cinematicArt({ cue, glyphs, progress, fade, intensity, variant }: ArtFrame) {
  const settled = smoothStep(0.08, 0.48, progress);
  return {
    color: mixHexColor(cue.color, '#D9B982', 0.55 * variant),
    isItalic: variant >= 0.35,
    weight: Math.round(500 - 100 * variant),
    gap: cinematicGap(intensity, settled),
    blur: (1 - settled) * (0.06 + 0.12 * intensity),
    // The last glyph is delayed by at most 0.32, so it has arrived by 0.28 + 0.32 = 0.6 of the
    // cue. That is before 0.62, from where `wholeCueTime` counts a cue as completely visible.
    glyph(index: number): Pose {
      const shown = glyphReveal(progress, index, glyphs.length, 0.06, 0.28);
      return {
        opacity: shown * fade,
        y: (1 - shown) * 0.35,
        scaleX: 1 - 0.2 * variant,
        scaleY: 1,
        turn: -5 * variant,
      };
    },
  };
}

export function impactArt({ glyphs, progress, fade, intensity, variant }: ArtFrame) {
  // The variant sets the number of beats, from 2 to 8, and the intensity their strength. Between
  // beats the pulse decays to almost nothing, which brings the scale back to about 1 and hides
  // both echoes.
  const pulse = impactPulse(progress, variant) * intensity;
  return {
    scale: 1 + 0.065 * pulse,
    cyanEcho: { opacity: 0.68 * pulse * fade, x: -0.18 * pulse, y: 0.04 * pulse },
    pinkEcho: { opacity: 0.62 * pulse * fade, x: 0.18 * pulse, y: -0.03 * pulse },
    glyph(index: number): Pose {
      const shown = glyphReveal(progress, index, glyphs.length, 0.07, 0.27);
      // Even and odd glyphs come in from opposite sides and turn in opposite directions. Glyph 0
      // starts at x -0.5 and turned by -8 degrees; both reach 0 once it has fully appeared.
      const aside = (index % 2 === 0 ? -1 : 1) * (1 - shown);
      return {
        opacity: shown * fade,
        x: aside * 0.5,
        y: (1 - shown) * 0.8,
        turn: aside * 8,
        scaleX: 0.45 + 0.55 * easeOutBack(shown),
      };
    },
  };
}

export function glitchArt({ progress, fade, intensity, variant }: ArtFrame) {
  // There is a burst while both waves have the same sign.
  const waves = Math.sin(progress * (38 + 90 * variant)) * Math.sin(progress * (14 + 34 * variant));
  // A negative product becomes 0, which leaves calm stretches between the bursts.
  const burst = Math.max(0, waves) * fade * intensity;
  // The copies don't vanish between bursts: at `burst` 0 they keep 0.28 of their opacity and a
  // small offset of 0.035 em, both scaled by the intensity. The sides mirror each other.
  const copy = (side: 1 | -1): Pose => ({
    opacity: intensity * (0.28 + 0.72 * burst) * fade,
    x: side * intensity * (0.035 + 0.2 * burst),
    y: side * 0.04 * burst,
  });
  return {
    redCopy: copy(1),
    cyanCopy: copy(-1),
    scanLine: {
      /** In percent of the height. */
      top: 10 + ((progress * (110 + 170 * variant)) % 80),
      opacity: intensity * (0.18 + 0.7 * burst),
    },
    // Adding 1.7 radians per glyph puts neighbours out of step, so the line ripples instead of
    // leaning as one. Without a burst the skew is 0.
    glyph: (index: number): Pose => ({
      skew: Math.sin(progress * (32 + 58 * variant) + 1.7 * index) * burst * 7,
    }),
  };
}

/**
 * Shared by the drawn column and `columnLength`, so that the measured length matches the layout.
 */
const verticalGap = (variant: number): number => 0.08 + 0.38 * variant;

export function verticalArt({ glyphs, progress, fade, intensity, variant }: ArtFrame) {
  // The seal appears between 0.42 and 0.58 of the cue. `easeOutBack` overshoots, so its scale
  // briefly exceeds the final size, which is 0.72 + 0.288 = 1.008 at intensity 0.6.
  const stamped = smoothStep(0.42, 0.58, progress);
  return {
    gap: 0.22 * variant,
    columnGap: verticalGap(variant),
    seal: {
      opacity: stamped * fade * intensity,
      turn: -7,
      scaleX: 0.72 + easeOutBack(stamped) * (0.18 + 0.18 * intensity),
    },
    glyph(index: number): Pose {
      const shown = glyphReveal(progress, index, glyphs.length, 0.06, 0.25);
      return {
        opacity: shown * fade,
        blur: (1 - shown) * (0.025 + 0.12 * intensity),
        y: (shown - 1) * (0.12 + 0.28 * intensity),
      };
    },
  };
}

export function collageTile(frame: ArtFrame, index: number) {
  const { cue, glyphs, progress, fade, intensity, variant } = frame;
  // The window ends at 0.3, and the largest delay is 0.32, so the last tile lands at 0.62. A later
  // end would leave it moving when the cue already counts as completely visible.
  const shown = glyphReveal(progress, index, glyphs.length, 0.04, 0.3);
  // Centred on 0, so tiles scatter both ways. A channel of its own for each property keeps shift
  // and tilt independent. The shifts shrink to 0 as a tile lands, but the tilt stays, up to 10
  // degrees either way at variant 1.
  const jitter = (channel: number) => glyphHash(cue.text, index, channel) - 0.5;
  // The colours repeat after six tiles. The remainder is a valid position in the palette, hence
  // the `!`.
  const { paper, ink } = COLLAGE_PALETTE[index % COLLAGE_PALETTE.length]!;
  const pose: Pose = {
    opacity: shown * fade,
    x: jitter(CHANNEL.scatterX) * (0.25 + 1.7 * intensity) * (1 - shown),
    y: jitter(CHANNEL.scatterY) * (0.3 + 2 * intensity) * (1 - shown),
    turn: jitter(CHANNEL.tilt) * (2 + 18 * variant) + (1 - shown) * (6 + 18 * intensity),
    scaleX: 0.55 + 0.45 * easeOutBack(shown),
  };
  // The first tile is written in the colour of the cue, so the user's choice shows in this effect
  // too.
  return { paper, ink: index === 0 ? cue.color : ink, pose };
}

/**
 * The largest font size at which a line fits, in percent of the frame's width, or of its height for a column.
 */
export function fittingFontSize({ cue, glyphs, intensity }: ArtFrame): number {
  // An empty text counts as one glyph, which avoids a division by zero.
  const count = Math.max(1, glyphs.length);
  if (cue.art_effect === 'vertical') return 76 / count;
  // Each glyph counts as 1 em wide. The gap is taken fully open, so the size stays constant while
  // it widens: 11 glyphs at intensity 1 need 11 + 10 * 0.32 = 14.2 em, which gives about 5.8
  // percent.
  return 82 / (count + (count - 1) * (cue.art_effect === 'cinematic' ? cinematicGap(intensity, 1) : 0));
}

export const COLUMN_LINE_HEIGHT = 0.92;
/** Half of the box's padding, and what the seal adds below. */
export const COLUMN_MARGIN = 0.45;

/**
 * In em, with one gap for each glyph: 10 glyphs at variant 1 take 10 * (0.92 + 0.46) = 13.8.
 */
export const columnLength = ({ glyphs, variant }: ArtFrame): number =>
  Math.max(1, glyphs.length) * (COLUMN_LINE_HEIGHT + verticalGap(variant));
