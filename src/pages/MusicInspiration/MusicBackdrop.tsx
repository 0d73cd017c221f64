import './MusicBackdrop.css';

const WAVE = 'M0 60Q50 0 100 60T200 60T300 60T400 60T500 60T600 60T700 60T800 60';

/** Left and top, in percent. */
const PARTICLES = [
  [8, 22],
  [24, 9],
  [41, 31],
  [63, 14],
  [90, 27],
  [16, 58],
  [72, 66],
  [52, 84],
];
const NOTES = [
  { glyph: '♪', left: 72, top: 4 },
  { glyph: '♫', left: 84, top: 11 },
  { glyph: '♩', left: 69, top: 13 },
];
const DRIFT_OFFSET_S = 1.3;

const placed = (left: number, top: number, index: number) => ({
  left: `${left}%`,
  top: `${top}%`,
  animationDelay: `${-index * DRIFT_OFFSET_S}s`,
});

export function MusicBackdrop() {
  return (
    <div className="insp-backdrop" aria-hidden="true">
      {['near', 'far'].map((layer) => (
        <svg
          key={layer}
          className={`insp-wave is-${layer}`}
          viewBox="0 0 800 120"
          preserveAspectRatio="none"
          aria-hidden="true"
        >
          <path d={WAVE} />
          <path d={WAVE} transform="translate(0 18) scale(1 .7)" />
          <path d={WAVE} transform="translate(0 36) scale(1 .4)" />
        </svg>
      ))}
      {PARTICLES.map(([left, top], index) => (
        <i key={left} className="insp-particle" style={placed(left!, top!, index)} />
      ))}
      {NOTES.map(({ glyph, left, top }, index) => (
        <span key={glyph} className="insp-note" style={placed(left, top, index)}>
          {glyph}
        </span>
      ))}
    </div>
  );
}
