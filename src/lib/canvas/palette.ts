/** For each colour, the style property that holds it and a fallback for when that is unset. */
export type PaletteSource<Name extends string> = Record<Name, readonly [property: string, fallback: string]>;

export function readPalette<Name extends string>(
  element: Element,
  source: PaletteSource<Name>,
): Record<Name, string> {
  const style = getComputedStyle(element);
  const colors = Object.entries<PaletteSource<Name>[Name]>(source).map(([name, [property, fallback]]) => [
    name,
    style.getPropertyValue(property).trim() || fallback,
  ]);
  return Object.fromEntries(colors);
}

/** Themes are classes of the root element. Returns a cleanup function. */
export function watchTheme(onChange: () => void): () => void {
  const observer = new MutationObserver(onChange);
  observer.observe(document.documentElement, { attributeFilter: ['class'] });
  return () => observer.disconnect();
}
