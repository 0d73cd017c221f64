import type { CSSProperties, ReactNode } from 'react';
import { groupByWord } from '@/services/mv/model/timeline/lineBreaks';
import {
  type ArtFrame,
  cinematicArt,
  collageTile,
  glitchArt,
  impactArt,
  inkArt,
  type Pose,
  verticalArt,
} from '@/services/mv/model/timeline/subtitleArt';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import './artEffects.css';

const SPLASH_PLACES = [
  { left: '19%', top: '6%' },
  { right: '20%', bottom: '4%' },
  { left: '36%', bottom: '-18%' },
  { right: '8%', top: '30%' },
] as const;

const poseStyle = ({
  x = 0,
  y = 0,
  skew = 0,
  scaleX = 1,
  scaleY = scaleX,
  turn = 0,
  opacity,
  blur,
}: Pose): CSSProperties => ({
  opacity,
  filter: blur === undefined ? undefined : `blur(${blur}em)`,
  transform: `translate(${x}em, ${y}em) skewX(${skew}deg) scale(${scaleX}, ${scaleY}) rotate(${turn}deg)`,
});

const glyphBoxes = ({ glyphs }: ArtFrame, styleOf?: (index: number) => CSSProperties) =>
  glyphs.map((glyph, index) => (
    <span key={index} className="mv-art-glyph" style={styleOf?.(index)}>
      {glyph}
    </span>
  ));

const wordBoxes = (frame: ArtFrame, styleOf?: (index: number) => CSSProperties) =>
  groupByWord(frame.cue.text, glyphBoxes(frame, styleOf)).map((word, index) => (
    <span key={index} className="mv-art-word">
      {word}
    </span>
  ));

const posedWords = (frame: ArtFrame, poseOf: (index: number) => Pose) =>
  wordBoxes(frame, (index) => poseStyle(poseOf(index)));

function renderInkArt(frame: ArtFrame) {
  const { intensity } = frame;
  const { reveal, drop, color, weight, wideWash, narrowWash, splashes, shadow, glyph } = inkArt(frame);
  const mask = {
    clipPath: `inset(-1em ${(1 - reveal) * 100}% -1em -1em)`,
    transform: `translateY(${drop}em)`,
  };
  const wideStyle = {
    opacity: wideWash.opacity,
    transform: `translate(-2%, 5%) scaleX(${wideWash.stretch})`,
  };
  const narrowStyle = {
    opacity: narrowWash.opacity,
    transform: `translate(7%, -9%) scaleX(${narrowWash.stretch})`,
  };
  const glyphStyle = (index: number) => ({
    ...poseStyle(glyph(index)),
    fontWeight: weight,
    filter: `contrast(${1.03 + 0.16 * intensity})`,
  });

  return (
    <span className="mv-art-stack">
      <span className="mv-art-ink-wash" style={wideStyle} />
      <span className="mv-art-ink-wash is-narrow" style={narrowStyle} />
      {splashes.map((splash, index) => (
        <span
          key={index}
          className="mv-art-ink-splash"
          style={{ ...SPLASH_PLACES[index], ...poseStyle(splash) }}
        />
      ))}
      <span
        className="mv-art-ink-shadow"
        style={{ ...mask, opacity: shadow.opacity, filter: `blur(${shadow.blur}em)` }}
      >
        {wordBoxes(frame)}
      </span>
      <span className="mv-art-ink-text" style={{ ...mask, color }}>
        {wordBoxes(frame, glyphStyle)}
      </span>
    </span>
  );
}

function renderCinematicArt(frame: ArtFrame) {
  const { color, isItalic, weight, gap, blur, glyph } = cinematicArt(frame);
  const row = {
    color,
    fontStyle: isItalic ? 'italic' : 'normal',
    fontWeight: weight,
    gap: `${gap}em`,
    filter: `blur(${blur}em)`,
  };
  return (
    <span className="mv-art-row mv-art-cinematic" style={row}>
      {posedWords(frame, glyph)}
    </span>
  );
}

function renderImpactArt(frame: ArtFrame) {
  const { scale, cyanEcho, pinkEcho, glyph } = impactArt(frame);
  return (
    <span className="mv-art-stack" style={{ transform: `scale(${scale})` }}>
      <span className="mv-art-impact-echo" style={poseStyle(cyanEcho)}>
        {wordBoxes(frame)}
      </span>
      <span className="mv-art-impact-echo is-pink" style={poseStyle(pinkEcho)}>
        {wordBoxes(frame)}
      </span>
      <span className="mv-art-impact-text">{posedWords(frame, glyph)}</span>
    </span>
  );
}

function renderGlitchArt(frame: ArtFrame) {
  const { redCopy, cyanCopy, scanLine, glyph } = glitchArt(frame);
  return (
    <span className="mv-art-stack mv-art-glitch">
      <span className="mv-art-glitch-copy" style={poseStyle(redCopy)}>
        {wordBoxes(frame)}
      </span>
      <span className="mv-art-glitch-copy is-cyan" style={poseStyle(cyanCopy)}>
        {wordBoxes(frame)}
      </span>
      <span className="mv-art-glitch-text">{posedWords(frame, glyph)}</span>
      <span className="mv-art-glitch-scan" style={{ ...scanLine, top: `${scanLine.top}%` }} />
    </span>
  );
}

function renderVerticalArt(frame: ArtFrame) {
  const { gap, columnGap, seal, glyph } = verticalArt(frame);
  return (
    <>
      <span className="mv-art-row mv-art-vertical" style={{ gap: `${columnGap}em ${gap}em` }}>
        {glyphBoxes(frame, (index) => poseStyle(glyph(index)))}
      </span>
      <span className="mv-art-seal" style={poseStyle(seal)}>
        {frame.glyphs.at(-1)}
      </span>
    </>
  );
}

function renderCollageArt(frame: ArtFrame) {
  function tileStyle(index: number): CSSProperties {
    const { paper, ink, pose } = collageTile(frame, index);
    return { ...poseStyle(pose), backgroundColor: paper, color: ink };
  }
  return <span className="mv-art-row mv-art-collage">{wordBoxes(frame, tileStyle)}</span>;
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
