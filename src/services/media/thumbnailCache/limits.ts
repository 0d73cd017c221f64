export const MEGABYTE = 1024 * 1024;

/** Larger images are neither stored nor served. */
export const MAX_IMAGE_BYTES = 8 * MEGABYTE;
export const MAX_AGE_MS = 30 * 24 * 60 * 60 * 1000;

/** Not an SVG, which can take minutes to draw. */
export const isStorableImage = (blob: Blob): boolean =>
  blob.size > 0 && blob.size <= MAX_IMAGE_BYTES && /^image\/(?!svg)/i.test(blob.type);
