/** Fetches the discover page's module. The start-up calls this before the first visit. */
export const fetchDiscoverPage = () => import('@/pages/DiscoverV2/DiscoverV2');
