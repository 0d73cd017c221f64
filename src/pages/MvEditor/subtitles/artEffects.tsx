import type { CSSProperties, ReactNode } from 'react';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import {
  cinematicGap,
  easeOutBack,
  glyphHash,
  glyphReveal,
  impactPulse,
  mixHexColor,
  smoothStep,
  verticalGap,
} from './motion';
import './artEffects.css';

/** One frame of an art cue. All numbers are from 0 to 1. */
export interface ArtFrame {
  cue: MvSubtitle;
  glyphs: string[];
  progress: number;
  fade: number;
  intensity: number;
  variant: number;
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

const INK_SPLASHES = [
  { place: { left: '19%', top: '6%' }, from: 0.22, to: 0.56, strength: 1 },
  { place: { right: '20%', bottom: '4%' }, from: 0.3, to: 0.62, strength: 1 },
  { place: { left: '36%', bottom: '-18%' }, from: 0.26, to: 0.6, strength: 0.8, growth: [0.35, 0.35] },
  { place: { right: '8%', top: '30%' }, from: 0.34, to: 0.7, strength: 0.72, growth: [0.28, 0.42] },
] as const;

const shift = (x: number, y: number): string => `translate(${x}em, ${y}em)`;

const glyphBoxes = (glyphs: string[], styleOf?: (index: number) => CSSProperties) =>
  glyphs.map((glyph, index) => (
    <span key={index} className="mv-art-glyph" style={styleOf?.(index)}>
      {glyph}
    </span>
  ));

function renderInkArt({ cue, glyphs, progress, fade, intensity, variant }: ArtFrame) {
  const reveal = smoothStep(0.05, 0.48, progress);
  const mask = {
    clipPath: `inset(-1em ${(1 - reveal) * 100}% -1em -1em)`,
    transform: shift(0, (1 - reveal) * 0.1),
  };
  const wideWash = {
    opacity: reveal * fade * (0.12 + 0.24 * intensity),
    transform: `translate(-2%, 5%) scaleX(${0.72 + 0.3 * intensity})`,
  };
  const narrowWash = {
    opacity: reveal * fade * (0.08 + 0.18 * intensity),
    transform: `translate(7%, -9%) scaleX(${0.48 + 0.34 * variant})`,
  };
  const shadow = { ...mask, opacity: 0.28 + 0.48 * intensity, filter: `blur(${0.035 + 0.09 * intensity}em)` };

  function splashStyle(splash: (typeof INK_SPLASHES)[number]): CSSProperties {
    const scale =
      'growth' in splash
        ? 0.2 + reveal * (splash.growth[0] + splash.growth[1] * variant)
        : 0.3 + reveal * (0.4 + 0.5 * intensity);
    const opacity = smoothStep(splash.from, splash.to, progress) * fade * intensity * splash.strength;
    return { ...splash.place, opacity, transform: `scale(${scale})` };
  }

  function glyphStyle(index: number): CSSProperties {
    const grain = glyphHash(cue.text, index, CHANNEL.ink);
    const stretch = `scale(${1 - variant * (0.08 + 0.1 * grain)}, ${1 + variant * (0.04 + 0.07 * grain)})`;
    return {
      fontWeight: Math.round(760 - 170 * variant),
      opacity: glyphReveal(progress, index, glyphs.length, 0.04, 0.3) * (1 - 0.22 * variant * grain),
      filter: `contrast(${1.03 + 0.16 * intensity})`,
      transform: `${shift(0, (grain - 0.5) * 0.08 * variant)} skewX(${(-5 - 5 * grain) * variant}deg) ${stretch}`,
    };
  }

  return (
    <span className="mv-art-stack">
      <span className="mv-art-ink-wash" style={wideWash} />
      <span className="mv-art-ink-wash is-narrow" style={narrowWash} />
      {INK_SPLASHES.map((splash) => (
        <span key={splash.from} className="mv-art-ink-splash" style={splashStyle(splash)} />
      ))}
      <span className="mv-art-ink-shadow" style={shadow}>
        {glyphBoxes(glyphs)}
      </span>
      <span
        className="mv-art-ink-text"
        style={{ ...mask, color: mixHexColor(cue.color, '#777873', 0.62 * variant) }}
      >
        {glyphBoxes(glyphs, glyphStyle)}
      </span>
    </span>
  );
}

function renderCinematicArt({ cue, glyphs, progress, fade, intensity, variant }: ArtFrame) {
  const settled = smoothStep(0.08, 0.48, progress);
  const row = {
    color: mixHexColor(cue.color, '#D9B982', 0.55 * variant),
    fontStyle: variant >= 0.35 ? 'italic' : 'normal',
    fontWeight: Math.round(500 - 100 * variant),
    gap: `${cinematicGap(intensity, settled)}em`,
    filter: `blur(${(1 - settled) * (0.06 + 0.12 * intensity)}em)`,
  };

  function glyphStyle(index: number): CSSProperties {
    const shown = glyphReveal(progress, index, glyphs.length, 0.06, 0.28);
    return {
      opacity: shown * fade,
      transform: `${shift(0, (1 - shown) * 0.35)} scaleX(${1 - 0.2 * variant}) rotate(${-5 * variant}deg)`,
    };
  }

  return (
    <span className="mv-art-row mv-art-cinematic" style={row}>
      {glyphBoxes(glyphs, glyphStyle)}
    </span>
  );
}

function renderImpactArt({ glyphs, progress, fade, intensity, variant }: ArtFrame) {
  const pulse = impactPulse(progress, variant) * intensity;
  const cyanEcho = { opacity: 0.68 * pulse * fade, transform: shift(-0.18 * pulse, 0.04 * pulse) };
  const pinkEcho = { opacity: 0.62 * pulse * fade, transform: shift(0.18 * pulse, -0.03 * pulse) };

  function glyphStyle(index: number): CSSProperties {
    const shown = glyphReveal(progress, index, glyphs.length, 0.07, 0.27);
    const aside = (index % 2 === 0 ? -1 : 1) * (1 - shown);
    const scale = 0.45 + 0.55 * easeOutBack(shown);
    return {
      opacity: shown * fade,
      transform: `${shift(aside * 0.5, (1 - shown) * 0.8)} rotate(${aside * 8}deg) scale(${scale})`,
    };
  }

  return (
    <span className="mv-art-stack" style={{ transform: `scale(${1 + 0.065 * pulse})` }}>
      <span className="mv-art-impact-echo" style={cyanEcho}>
        {glyphBoxes(glyphs)}
      </span>
      <span className="mv-art-impact-echo is-pink" style={pinkEcho}>
        {glyphBoxes(glyphs)}
      </span>
      <span className="mv-art-impact-text">{glyphBoxes(glyphs, glyphStyle)}</span>
    </span>
  );
}

function renderGlitchArt({ glyphs, progress, fade, intensity, variant }: ArtFrame) {
  // There is a burst while both waves have the same sign.
  const waves = Math.sin(progress * (38 + 90 * variant)) * Math.sin(progress * (14 + 34 * variant));
  const burst = Math.max(0, waves) * fade * intensity;
  const split = intensity * (0.035 + 0.2 * burst);
  const copyStyle = (side: 1 | -1) => ({
    opacity: intensity * (0.28 + 0.72 * burst) * fade,
    transform: shift(side * split, side * 0.04 * burst),
  });
  const glyphStyle = (index: number) => ({
    transform: `skewX(${Math.sin(progress * (32 + 58 * variant) + 1.7 * index) * burst * 7}deg)`,
  });
  const scanLine = {
    top: `${10 + ((progress * (110 + 170 * variant)) % 80)}%`,
    opacity: intensity * (0.18 + 0.7 * burst),
  };

  return (
    <span className="mv-art-stack mv-art-glitch">
      <span className="mv-art-glitch-copy" style={copyStyle(1)}>
        {glyphBoxes(glyphs)}
      </span>
      <span className="mv-art-glitch-copy is-cyan" style={copyStyle(-1)}>
        {glyphBoxes(glyphs)}
      </span>
      <span className="mv-art-glitch-text">{glyphBoxes(glyphs, glyphStyle)}</span>
      <span className="mv-art-glitch-scan" style={scanLine} />
    </span>
  );
}

function renderVerticalArt({ glyphs, progress, fade, intensity, variant }: ArtFrame) {
  const stamped = smoothStep(0.42, 0.58, progress);
  const seal = {
    opacity: stamped * fade * intensity,
    transform: `rotate(-7deg) scale(${0.72 + easeOutBack(stamped) * (0.18 + 0.18 * intensity)})`,
  };

  function glyphStyle(index: number): CSSProperties {
    const shown = glyphReveal(progress, index, glyphs.length, 0.06, 0.25);
    return {
      opacity: shown * fade,
      filter: `blur(${(1 - shown) * (0.025 + 0.12 * intensity)}em)`,
      transform: shift(0, (shown - 1) * (0.12 + 0.28 * intensity)),
    };
  }

  return (
    <>
      <span
        className="mv-art-row mv-art-vertical"
        style={{ gap: `${verticalGap(variant)}em ${0.22 * variant}em` }}
      >
        {glyphBoxes(glyphs, glyphStyle)}
      </span>
      <span className="mv-art-seal" style={seal}>
        {glyphs.at(-1)}
      </span>
    </>
  );
}

function renderCollageArt({ cue, glyphs, progress, fade, intensity, variant }: ArtFrame) {
  function tileStyle(index: number): CSSProperties {
    const shown = glyphReveal(progress, index, glyphs.length, 0.04, 0.3);
    const jitter = (channel: number) => glyphHash(cue.text, index, channel) - 0.5;
    const x = jitter(CHANNEL.scatterX) * (0.25 + 1.7 * intensity) * (1 - shown);
    const y = jitter(CHANNEL.scatterY) * (0.3 + 2 * intensity) * (1 - shown);
    const tilt = jitter(CHANNEL.tilt) * (2 + 18 * variant) + (1 - shown) * (6 + 18 * intensity);
    const { paper, ink } = COLLAGE_PALETTE[index % COLLAGE_PALETTE.length]!;
    return {
      backgroundColor: paper,
      color: index === 0 ? cue.color : ink,
      opacity: shown * fade,
      transform: `${shift(x, y)} rotate(${tilt}deg) scale(${0.55 + 0.45 * easeOutBack(shown)})`,
    };
  }

  return <span className="mv-art-row mv-art-collage">{glyphBoxes(glyphs, tileStyle)}</span>;
}

const RENDERERS: Partial<Record<MvSubtitle['art_effect'], (frame: ArtFrame) => ReactNode>> = {
  cinematic: renderCinematicArt,
  impact: renderImpactArt,
  glitch: renderGlitchArt,
  collage: renderCollageArt,
  vertical: renderVerticalArt,
};

export const renderArt = (frame: ArtFrame): ReactNode =>
  (RENDERERS[frame.cue.art_effect] ?? renderInkArt)(frame);
