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
  /** Identifies the inputs, so that late results for earlier ones are dropped. */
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

/** The still of a video: the stored frame, or one that is captured as soon as possible. */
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
    /** The cache may have dropped the image meanwhile. */
    noteStillFailed: () => change({ url: '' }),
    async noteFrame({ currentTarget: video }: SyntheticEvent<HTMLVideoElement>) {
      // The first data may be reported while the video is already seeking to the still's time:
      // there is no frame then.
      if (video.seeking || video.readyState < video.HAVE_CURRENT_DATA) return;
      change({ ready: true });
      if (!of.cacheKey || still.url || of.captureTried) return;
      of.captureTried = true;
      const url = await captureFrame(video, of.cacheKey, of.src);
      if (url) change({ url });
    },
  };
}
