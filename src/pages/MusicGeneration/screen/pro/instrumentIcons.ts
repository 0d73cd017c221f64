/**
 * Builds the SVG path data for the instrument icons, one string per instrument key, plus one icon
 * for custom instruments. The helper draws a circle as two half arcs, because a single arc that
 * ends where it starts draws nothing: ring(12, 12, 8) starts at 4,12, runs 16 to the right and
 * then 16 back. Its result begins with an absolute M, so rings and dots can be appended to any
 * other path without depending on where that one ended.
 */
const ring = (x: number, y: number, radius: number): string =>
  `M${x - radius} ${y}a${radius} ${radius} 0 1 0 ${radius * 2} 0a${radius} ${radius} 0 1 0 ${-radius * 2} 0`;

/** A ring this small is filled by its own stroke. */
const dots = (...centres: [number, number][]): string => centres.map(([x, y]) => ring(x, y, 0.5)).join('');

/**
 * Spans x 3 to 21 and y 6 to 18, with corners of radius 2. It is a closed subpath, so whatever is
 * appended has to begin with its own M, as the synth and 808 icons do.
 */
const ROUNDED_BOX = 'M5 6h14a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V8a2 2 0 0 1 2-2z';

/** Outlines on a 24 × 24 grid. */
export const INSTRUMENT_ICONS: Record<string, string> = {
  inst_piano: 'M2 6h20v12H2zM6 6v7M10 6v7M14 6v7M18 6v7',
  inst_epiano: 'M3 6h18v12H3zM3 11h18M7.5 11v7M12 11v7M16.5 11v7',
  inst_synth: `${ROUNDED_BOX}M7 14.5h10${dots([8, 10], [12, 10])}`,
  inst_organ: 'M3 20v-7h3.6V8.5h3.6V4h3.6v4.5h3.6V13H21v7z',
  inst_acoustic: `${ring(9, 15, 6)}${ring(9, 15, 1.8)}M13.3 10.7 21 3M17.5 3.5l3 3`,
  inst_eguitar: 'M2.5 15.5 8 13l1-4 2.5 2L20 2.5 21.5 4 13 12.5l2 2.5-4 1-2.5 5.5-1.5-4.5z',
  inst_bass: 'M8 21V8a4 4 0 0 1 8 0v13zM12 7v11',
  inst_violin: 'M3 10h18M6 10v4M10 10v4M14 10v4M18 10v4M5 20 19 4',
  inst_cello: `M7 15a5 6.5 0 1 0 10 0 5 6.5 0 1 0-10 0M12 2v10${ring(12, 15, 1.4)}`,
  inst_harp: 'M6 21V4h13c0 9-5 15-13 17zM10 4v15.3M14.5 4v11.7',
  inst_strings: 'M6 3q-2.5 9 0 18M10.5 3q-2.5 9 0 18M15 3q-2.5 9 0 18M19.5 3q-2.5 9 0 18',
  inst_drums: `M4 16a8 4 0 1 0 16 0 8 4 0 1 0-16 0M11 15l3.5-8${ring(5, 7, 2)}${ring(19.5, 7, 2)}`,
  inst_edrums: 'M2.5 8.5h7v7h-7zM14.5 8.5h7v7h-7zM9.5 12h5',
  inst_percussion: `${ring(12, 12, 8)}${ring(12, 12, 2.2)}`,
  inst_808: `${ROUNDED_BOX}${ring(7.2, 12, 1.4)}${ring(12, 12, 1.4)}${ring(16.8, 12, 1.4)}`,
  inst_marimba: 'M3 9h3v6H3zM8 4h3v16H8zM13 6h3v12h-3zM18 9h3v6h-3z',
  inst_sax: 'M4 3h3a3 3 0 0 1 3 3v10a1.75 1.75 0 0 0 3.5 0v-5l6 2.5-2.5 1.5v1a5 5 0 0 1-10 0V6z',
  inst_flute: `M2 14h20${dots([9, 11], [13, 11], [17, 11])}`,
  inst_trumpet: 'M2 10.5h11q5 0 8-4.5v12q-3-4.5-8-4.5H2zM7 7.5v3M10.5 7.5v3',
  inst_clarinet: `M20.5 3.5 19 8 8.5 18.5l-1 3-5-5 3-1L16 5z${dots([10.5, 13.5], [14, 10])}`,
  inst_harmonica: 'M2 9h20v6H2zM6 9v6M10 9v6M14 9v6M18 9v6',
  inst_brass: `${ring(16, 12, 5.5)}${ring(7.5, 12, 3)}M2 12h2.5M2 10.5v3`,
  inst_guzheng: 'M5 7h14l3 10H2zM4 10.3h16M3 13.7h18',
  inst_erhu: `${ring(12, 18.5, 3)}M12 2v13.5M8.5 5.5h7`,
  inst_pipa: 'M11 2.5h2c0 7 5 9 5 14 0 3-2.7 5-6 5s-6-2-6-5c0-5 5-7 5-14zM9.5 17h5',
  inst_dizi: `M2 14h20${dots([6, 11], [10, 11], [14, 11], [18, 11])}`,
  inst_suona: 'M11 2.5h2c0 9 1 15 6.5 18.5h-15C10 17.5 11 11.5 11 2.5z',
  inst_vocalpad: `${ring(12, 8, 3.8)}M4.5 20.5a7.5 6 0 0 1 15 0`,
  inst_pad: 'M2 12c3.5-9 6.5-9 10 0s6.5 9 10 0',
};

/**
 * A plus sign inside a circle: both strokes run from 8.5 to 15.5 and cross at the centre, 12,12.
 */
export const CUSTOM_INSTRUMENT_ICON = `${ring(12, 12, 8)}M12 8.5v7M8.5 12h7`;
