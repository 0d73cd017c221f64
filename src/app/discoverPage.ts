/** Fetches the discover page's module; the start does so ahead of the first visit. */
export const fetchDiscoverPage = () => import('@/pages/Placeholder/Placeholder');
