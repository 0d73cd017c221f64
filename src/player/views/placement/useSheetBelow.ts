import { useState, useSyncExternalStore } from 'react';
import { layerElements, onLayersChange } from '@/lib/dom/layers';

/**
 * The topmost dialog or sheet below the player. The vault doesn't count, because it is a screen of its own.
 */
function findSheetBelow(): Element | null {
  const layers = layerElements();
  // This runs with every render, and reading a style makes the browser calculate all of them.
  if (layers.length === 0) return null;
  const playerLevel = Number(getComputedStyle(document.documentElement).getPropertyValue('--layer-player'));
  const sheets = layers.filter(
    (layer) => !layer.matches('.vault') && !(Number(getComputedStyle(layer).zIndex) > playerLevel),
  );
  return sheets.at(-1) ?? null;
}

/** Above an open sheet, the player shrinks to its dot until that is tapped. */
export function useSheetBelow() {
  const sheet = useSyncExternalStore(onLayersChange, findSheetBelow);
  const [openedOver, setOpenedOver] = useState<Element | null>(null);
  return {
    givesWay: sheet !== null && sheet !== openedOver,
    openOverSheet: () => setOpenedOver(sheet),
  };
}
