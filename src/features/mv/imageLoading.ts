import { whenIdle } from '@/lib/async/idle';

const IDLE_PRELOAD = { timeoutMs: 1800, fallbackMs: 450 };

/**
 * How many images at the top of a list are loaded eagerly. The others load when they come near the screen.
 */
export const EAGER_TYPE_COVER_COUNT = 2;
export const EAGER_STORYBOARD_IMAGE_COUNT = 4;

export const imageLoadingProps = (eager = false) =>
  ({
    loading: eager ? 'eager' : 'lazy',
    decoding: 'async',
    fetchPriority: eager ? 'high' : 'auto',
    referrerPolicy: 'no-referrer',
    draggable: false,
  }) as const;

/** Warms the browser's cache with public assets. Failures are ignored. */
export function preloadImages(urls: readonly string[]): void {
  for (const src of urls) Object.assign(new Image(), { decoding: 'async', src });
}

/** Returns a cleanup function. */
export const preloadImagesWhenIdle = (urls: readonly string[]): (() => void) =>
  whenIdle(() => preloadImages(urls), IDLE_PRELOAD);
