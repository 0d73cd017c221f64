/** Colours as "red,green,blue"; only the background has its own alpha. */
const DARK = {
  backgroundInner: '180,180,200,0.06',
  backgroundOuter: '140,140,170,0.02',
  core: '220,220,240',
  coreOuter: '180,180,210',
  centerDot: '240,240,255',
  pulse: '200,200,225',
  triangle: '170,170,200',
  outerEcho: '200,200,225',
  vertex: '230,230,250',
  vertexGlow: '180,180,210',
  particle: '210,210,235',
  spark: '220,220,245',
};

/**
 * Derived from the dark palette, so the other palettes must have exactly its keys, and a colour
 * added there is demanded of them too.
 */
export type ShieldPalette = typeof DARK;

const LIGHT: ShieldPalette = {
  backgroundInner: '14,70,130,0.07',
  backgroundOuter: '10,50,100,0.025',
  core: '14,70,130',
  coreOuter: '10,50,100',
  centerDot: '14,70,130',
  pulse: '20,60,120',
  triangle: '14,60,110',
  outerEcho: '20,80,140',
  vertex: '14,70,130',
  vertexGlow: '10,50,100',
  particle: '20,80,140',
  spark: '14,70,130',
};

/**
 * The palette used when the root element has neither of the two theme classes.
 */
const AURORA: ShieldPalette = {
  backgroundInner: '77,168,232,0.07',
  backgroundOuter: '30,90,138,0.025',
  core: '138,212,255',
  coreOuter: '77,168,232',
  centerDot: '210,240,255',
  pulse: '112,196,255',
  triangle: '77,168,232',
  outerEcho: '77,168,232',
  vertex: '138,212,255',
  vertexGlow: '77,168,232',
  particle: '112,196,255',
  spark: '138,212,255',
};

/**
 * Looks at the root element's classes on each call and keeps nothing, so callers must ask again to
 * notice a change of theme.
 */
export function currentShieldPalette(): ShieldPalette {
  const { classList } = document.documentElement;
  // Checked first, so it wins if both classes are set.
  if (classList.contains('sun-mode')) return LIGHT;
  return classList.contains('theme-dark') ? DARK : AURORA;
}
