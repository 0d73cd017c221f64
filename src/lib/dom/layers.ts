/**
 * The open overlays, newest last. Only the topmost one hears Escape, so that a dialog over a sheet
 * closes alone.
 */
interface Layer {
  onEscape?: () => void;
}

const layers: Layer[] = [];

function closeTopmost(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
  const top = layers.at(-1);
  if (!top?.onEscape) return;
  event.preventDefault();
  top.onEscape();
}

/** Puts a layer on top. Returns a cleanup function. */
export function openLayer(layer: Layer): () => void {
  if (layers.length === 0) document.addEventListener('keydown', closeTopmost);
  layers.push(layer);
  return () => {
    const place = layers.indexOf(layer);
    if (place >= 0) layers.splice(place, 1);
    if (layers.length === 0) document.removeEventListener('keydown', closeTopmost);
  };
}
