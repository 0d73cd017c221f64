/** How many images at the top of a list are drawn eagerly; the rest wait until they come near the screen. */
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
