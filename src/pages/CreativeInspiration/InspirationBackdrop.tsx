/*
 * Draws a decorative backdrop of two wave layers and a row of evenly spread glyphs, hidden from
 * assistive technology.
 */
import './InspirationBackdrop.css';

/**
 * Each offset lowers a line and flattens its curve: 0 starts at y 50 with control -70, 18 at y 68
 * with control -52.
 */
const WAVE_OFFSETS = [0, 9, 18];
const FLOATERS = ['♪', '·', '♫', '·', '♩', '·', '·'];
/**
 * Delays are negative, so glyphs start part-way through their animation. Index times 3 modulo 7
 * runs 0, 3, 6, 2, 5, 1, 4, which keeps neighbours out of step: index 1 gets -8.1s.
 */
const FLOATER_STAGGER_S = 2.7;

/** Glows, wave lines and drifting notes. Only transforms and opacity move, so it costs no script. */
export function InspirationBackdrop() {
  return (
    <div className="inspiration-backdrop" aria-hidden="true">
      {['far', 'near'].map((layer) => (
        <svg
          key={layer}
          className={`inspiration-waves inspiration-waves--${layer}`}
          viewBox="0 0 800 120"
          preserveAspectRatio="none"
          aria-hidden="true"
        >
          {WAVE_OFFSETS.map((offset) => (
            <path key={offset} d={`M0 ${50 + offset}q100 ${offset - 70} 200 0t200 0 200 0 200 0`} />
          ))}
        </svg>
      ))}
      {FLOATERS.map((glyph, index) => (
        <span
          key={index}
          style={{
            left: `${((index + 0.5) / FLOATERS.length) * 100}%`,
            animationDelay: `${-((index * 3) % FLOATERS.length) * FLOATER_STAGGER_S}s`,
          }}
        >
          {glyph}
        </span>
      ))}
    </div>
  );
}
