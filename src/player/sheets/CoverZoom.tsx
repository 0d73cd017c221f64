/*
 * Shows a single cover in the shared image viewer, with a referrer policy picked from its URL; the
 * label, class name and close handler pass through unchanged.
 */
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { referrerPolicyForUrl } from '@/services/media/thumbnailCache/sources';

/** Higher than everything else, including the player. */
const ZOOM_LEVEL = 999_999;

interface CoverZoomProps {
  url: string;
  label: string;
  className: string;
  onClose: () => void;
}

export function CoverZoom({ url, ...viewer }: CoverZoomProps) {
  const image = { src: url, referrerPolicy: referrerPolicyForUrl(url) };
  return <ImageViewer {...viewer} images={[image]} level={ZOOM_LEVEL} />;
}
