/*
 * Loads the images of all given storyboards' materials in one place and passes their displayable
 * URLs down by context. Components below the provider look up a URL by the material's source, so a
 * material used in several shots is loaded once.
 */
import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import { MvSceneImage } from '@/features/mv/MvSceneImage';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { referenceAssetKey } from '@/services/mv/model/generation/referenceAssets';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { mvImageItemOf } from '@/services/mv/mvImageSources';
import { NO_RETRY_DELAYS } from '@/services/mv/mvImages';
import './MaterialThumbnails.css';

/**
 * Displayable URLs by source (a web URL or a vault reference). They are shared, since most shots use the same
 * materials.
 */
const ThumbnailUrls = createContext<Record<string, string>>({});

/**
 * Other sources, such as an empty one from a missing last frame, are left out and so get no
 * thumbnail.
 */
const LOADABLE_SOURCE = /^(https?:\/\/|vault:(generated|uploaded):)/i;

/**
 * Takes in the shot's current materials as well as the references stored with its two generated
 * frames, because those may differ. The lists can overlap; duplicates are dropped by the caller.
 */
const materialSourcesOf = (shot: MvStoryboard): string[] =>
  [
    { url: shot.last_frame_url ?? '' },
    ...shot.reference_image_urls.map((url) => ({ url })),
    ...shot.reference_image_assets,
    ...(shot.image_generation_input?.reference_images ?? []),
    ...(shot.last_frame_generation_input?.reference_images ?? []),
  ]
    .map(referenceAssetKey)
    .filter((source) => LOADABLE_SOURCE.test(source));

/** Loads the thumbnails of the storyboards' materials. Failed ones are loaded again when the list changes. */
export function MaterialThumbnails({
  storyboards,
  children,
}: {
  storyboards: MvStoryboard[];
  children: ReactNode;
}) {
  // The source serves as the item's id too, which is what lets the thumbnails be looked up by
  // source. The memo keeps the list the same between renders, as the effect below runs again for a
  // new one.
  const items = useMemo(
    () => [...new Set(storyboards.flatMap(materialSourcesOf))].map((source) => mvImageItemOf(source, source)),
    [storyboards],
  );
  const { displayUrls, retry } = useMvProxiedImages(items, NO_RETRY_DELAYS);
  useEffect(() => {
    for (const { id } of items) retry(id);
  }, [items, retry]);
  return <ThumbnailUrls value={displayUrls}>{children}</ThumbnailUrls>;
}

/**
 * Undefined until the image has loaded, if loading failed, or outside of the provider.
 */
export const useMaterialThumbnail = (source: string): string | undefined => useContext(ThumbnailUrls)[source];

export const MaterialThumbnail = ({ source, alt }: { source: string; alt: string }) => (
  <MvSceneImage frameClassName="mv-material-thumbnail" src={useMaterialThumbnail(source)} alt={alt} />
);
