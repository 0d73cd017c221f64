/** Fetches the discover page's module; the start does so ahead of the first visit. */
export const fetchDiscoverPage = () => import('@/pages/DiscoverV2/DiscoverV2');
