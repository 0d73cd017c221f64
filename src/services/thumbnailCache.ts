/** The pictures that lists show again and again, kept on the device for each account. */
export { closeThumbnailDatabases, deleteThumbnailDatabase } from './thumbnailCache/database';
export {
  evictThumbnail,
  loadCachedThumbnail,
  loadCachedThumbnailByKey,
  storeThumbnailBlob,
} from './thumbnailCache/load';
export {
  clearThumbnailLoadedMark,
  hasThumbnailLoadedMark,
  markThumbnailLoaded,
} from './thumbnailCache/loadedMarks';
export {
  markThumbnailDecoded,
  peekThumbnailEntry,
  peekThumbnailUrl,
  peekThumbnailUrlForKey,
} from './thumbnailCache/objectUrls';
export { prefetchThumbnails } from './thumbnailCache/prefetch';
export { clearThumbnailCacheForAccount, resetThumbnailCache } from './thumbnailCache/reset';
export { isThumbnailScopeCurrent, type ThumbnailScope, thumbnailCacheScope } from './thumbnailCache/scope';
export { imageCacheKey, referrerPolicyForUrl, urlFingerprint } from './thumbnailCache/sources';
