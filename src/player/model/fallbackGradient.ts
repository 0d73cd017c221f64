/** In sRGB, because the oldest supported web views don't support OKLCH. */
const GRADIENTS = [
  ['#fd8537', '#cc2823'],
  ['#2eb1ef', '#4c55bc'],
  ['#c190f6', '#bb459b'],
  ['#56d298', '#0090a1'],
  ['#e7c03a', '#e06d00'],
  ['#db7aa7', '#6863b1'],
  ['#6da3da', '#324e73'],
  ['#ff8879', '#bd4a84'],
] as const;

/** The background for a missing cover or avatar. The same seed always gets the same one. */
export function fallbackGradient(seed: string): string {
  let hash = 0;
  for (const character of seed) hash = (hash * 31 + character.charCodeAt(0)) >>> 0;
  const [from, to] = GRADIENTS[hash % GRADIENTS.length]!;
  return `linear-gradient(135deg, ${from}, ${to})`;
}
