import { useState } from 'react';
import type { Track } from '../model/track';

export type ShownCover = ReturnType<typeof useShownCover>;

/**
 * Which of a track's images can be shown. A failed one isn't tried again until the track or
 * its images change.
 */
export function useShownCover(track: Track | null) {
  const subject = [track?.id, track?.libraryId, track?.coverImage, track?.coverThumbnail].join('\n');
  const [failures, setFailures] = useState({ subject, preview: false, original: false });
  if (failures.subject !== subject) setFailures({ subject, preview: false, original: false });

  return {
    /** Whether there is a thumbnail, or a full cover to use instead. */
    hasPreview: Boolean(track?.coverThumbnail || track?.coverImage) && !failures.preview,
    hasOriginal: Boolean(track?.coverImage) && !failures.original,
    onPreviewError: () => setFailures((known) => ({ ...known, preview: true })),
    onOriginalError: () => setFailures((known) => ({ ...known, original: true })),
  };
}
