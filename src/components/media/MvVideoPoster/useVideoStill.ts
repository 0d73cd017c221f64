import { type SyntheticEvent, useCallback, useEffect, useState } from 'react';
import { loadCachedThumbnail } from '@/services/media/thumbnailCache/load';
import { peekThumbnailUrl } from '@/services/media/thumbnailCache/objectUrls';
import { captureFrame } from './captureFrame';

interface StillInputs {
  src: string;
  imageSrc: string;
  cacheKey: string;
}

interface Still {
  /** Tells one set of inputs from the next, so that late images are dropped. */
  of: StillInputs & { captureTried: boolean };
  /** The frame as an image, from the cache or from this video. */
  url: string;
  /** The video itself has a frame to show. */
  ready: boolean;
  coverFailed: boolean;
}

const isSame = (one: StillInputs, other: StillInputs): boolean =>
  one.src === other.src && one.imageSrc === other.imageSrc && one.cacheKey === other.cacheKey;

const beginStill = ({ src, imageSrc, cacheKey }: StillInputs): Still => ({
  of: { src, imageSrc, cacheKey, captureTried: false },
  url: (!imageSrc && cacheKey && src && peekThumbnailUrl(cacheKey, src)) || '',
  ready: false,
  coverFailed: false,
});

/** The still of a video: the frame that was kept earlier, else one that is taken as soon as it can be. */
export function useVideoStill(inputs: StillInputs) {
  const [state, setStill] = useState(() => beginStill(inputs));
  let still = state;
  if (!isSame(state.of, inputs)) {
    still = beginStill(inputs);
    setStill(still);
  }
  const { of } = still;
  const change = useCallback(
    (changes: Partial<Still>) =>
      setStill((current) => (current.of === of ? { ...current, ...changes } : current)),
    [of],
  );

  useEffect(() => {
    const { src, imageSrc, cacheKey } = of;
    if (imageSrc || !cacheKey || !src) return;
    void loadCachedThumbnail(cacheKey, src, { download: false }).then((url) => {
      if (url) change({ url });
    });
  }, [of, change]);

  return {
    ...still,
    noteCoverFailed: () => change({ coverFailed: true }),
    /** The cache may have given up the image meanwhile. */
    noteStillFailed: () => change({ url: '' }),
    async noteFrame({ currentTarget: video }: SyntheticEvent<HTMLVideoElement>) {
      // The first data may be announced when the video has already left for the still's moment: no frame then.
      if (video.seeking || video.readyState < video.HAVE_CURRENT_DATA) return;
      change({ ready: true });
      if (!of.cacheKey || still.url || of.captureTried) return;
      of.captureTried = true;
      const url = await captureFrame(video, of.cacheKey, of.src);
      if (url) change({ url });
    },
  };
}
