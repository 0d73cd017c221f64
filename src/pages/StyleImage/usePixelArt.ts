import { useEffect, useRef, useState } from 'react';
import { type SaveOutcome, saveFile } from '@/components/share/saveFile/saveFile';
import { encodeCanvas, loadImageElement } from '@/lib/canvas/imageCanvas';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import type { PixelArtParams } from './model/params';
import { type PixelArtResult, renderPixelArt, type SourceImage } from './model/renderPixelArt';
import { loadVaultImage, type VaultPickerItem } from './vaultItems';

/** Combines the moves of a slider into one run. */
const RUN_DELAY_MS = 120;
const EXPORT_NAME = 'pixel-forge.png';

/** The type of each state of the status bar, by the key of its text. */
export const STATUS_TYPES = {
  status_ready: 'idle',
  status_loading: 'proc',
  status_processing: 'proc',
  status_done: 'done',
  err_unsupported: 'error',
  err_load: 'error',
  err_vault_load: 'error',
  err_process: 'error',
} as const;

type Status = keyof typeof STATUS_TYPES;

/**
 * A bitmap is decoded once and off the main thread, an element at every run. But only an
 * element supports SVG.
 */
const decodeFile = (file: File): Promise<SourceImage> =>
  createImageBitmap(file).catch(() => loadImageElement(file, 'image_load_failed'));

function release(image?: SourceImage | null): void {
  if (image instanceof ImageBitmap) image.close();
}

/** The source image and its pixel art, drawn again whenever the image or a parameter changes. */
export function usePixelArt(params: PixelArtParams, onNewImage: () => void) {
  const outputCanvas = useRef<HTMLCanvasElement>(null);
  const [source, setSource] = useState<{ image: SourceImage; name: string } | null>(null);
  const [result, setResult] = useState<PixelArtResult | null>(null);
  const [status, setStatus] = useState<Status>('status_ready');
  const loads = useLatestOnly();

  useEffect(() => () => release(source?.image), [source]);

  useEffect(() => {
    if (!source) return;
    const run = () => {
      try {
        setResult(
          renderPixelArt({
            image: source.image,
            outputCanvas: outputCanvas.current!,
            processCanvas: document.createElement('canvas'),
            params,
            shownWidth: window.innerWidth * window.devicePixelRatio,
          }),
        );
        setStatus('status_done');
      } catch (error) {
        console.warn('[style-image] render failed:', error);
        setStatus('err_process');
      }
    };
    let timer = setTimeout(() => {
      setStatus('status_processing');
      // The run blocks the page, so its status is painted first.
      timer = setTimeout(run);
    }, RUN_DELAY_MS);
    return () => clearTimeout(timer);
  }, [source, params]);

  async function load(name: string, loading: Promise<SourceImage>, failure: Status): Promise<void> {
    const isNewest = loads.begin();
    setStatus('status_loading');
    const image = await loading.catch(() => null);
    if (!isNewest()) return release(image);
    if (!image) return setStatus(failure);
    setSource({ image, name });
    setResult(null);
    onNewImage();
  }

  return {
    outputCanvas,
    source,
    result,
    status,

    loadFile(file: File): void {
      if (file.type.startsWith('image/')) void load(file.name, decodeFile(file), 'err_load');
      else setStatus('err_unsupported');
    },

    loadVaultItem: (item: VaultPickerItem) => void load(item.title, loadVaultImage(item), 'err_vault_load'),

    async exportPng(): Promise<SaveOutcome | undefined> {
      if (!source || !result) return;
      const fullSize = document.createElement('canvas');
      renderPixelArt({
        image: source.image,
        outputCanvas: fullSize,
        processCanvas: document.createElement('canvas'),
        params,
      });
      const png = await encodeCanvas(fullSize, 'image/png');
      if (!png) throw new Error('not_encoded');
      return saveFile(png, EXPORT_NAME, 'pictures');
    },
  };
}

export type PixelArt = ReturnType<typeof usePixelArt>;
