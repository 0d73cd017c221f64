import { listenerList } from '../async/listeners';
import { createBackEntry } from './backEntry';

export interface Layer {
  /** For Escape and the system's back; without it, neither closes the layer. */
  onClose?: () => void;
  /**
   * Back leaves the page instead of closing the layer, because the layer is a page of its own, or shows work
   * that continues without the user.
   */
  passesBack?: boolean;
  /** The element that covers the page. A menu has none. */
  element?: Element | null;
}

/** The open menus, dialogs, sheets and viewers, newest last. Escape and back close only the topmost. */
const layers: Layer[] = [];
const changes = listenerList();

export const onLayersChange = changes.subscribe;

/** The elements of the open layers that cover the page, newest last. */
export const layerElements = (): Element[] => layers.flatMap(({ element }) => element ?? []);

/** For the system's back. Returns false when there is no layer to close, and back leaves the page. */
export function closeTopLayer(): boolean {
  const top = layers.at(-1);
  if (!top || top.passesBack) return false;
  top.onClose?.();
  return true;
}

const { update, routerWindow } = createBackEntry({
  areOpen: () => layers.some(({ passesBack }) => !passesBack),
  closeTop: closeTopLayer,
});

export { routerWindow };

function onKeyDown(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
  event.preventDefault();
  layers.at(-1)?.onClose?.();
}

/** Puts a layer on top. Returns a cleanup function. */
export function openLayer(layer: Layer): () => void {
  if (layers.length === 0) document.addEventListener('keydown', onKeyDown);
  layers.push(layer);
  update();
  changes.notify();
  return () => {
    const place = layers.indexOf(layer);
    if (place >= 0) layers.splice(place, 1);
    changes.notify();
    if (layers.length === 0) document.removeEventListener('keydown', onKeyDown);
    // Deferred, so that a layer that opens as this one closes can reuse its history entry.
    setTimeout(update);
  };
}
