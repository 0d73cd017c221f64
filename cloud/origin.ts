/**
 * Stands for the services' own origin in the page and in stored URLs: one build and one database serve
 * every port. The server puts the real origin in its place as it answers.
 */
export const LOCAL_ORIGIN = 'http://local-services.invalid';

/** Where the app's build for these services lies: apart from a build for the real ones. */
export const LOCAL_SITE_DIR = '.cache/site';

/** What the services answer; every other path belongs to the page. */
export const servicePaths = [
  '/api',
  '/auth/v1',
  '/cloud-controls',
  '/fonts',
  '/media',
  '/realtime',
  '/rest',
  '/storage',
];

const localSocket = LOCAL_ORIGIN.replace('http', 'ws');
const localHost = /^(?:(?:[a-z0-9-]+\.)*localhost|127\.0\.0\.1)(?::\d{1,5})?$/i;

/** The origin that a request was sent to, or null for a host that isn't this machine. */
export function originOf(host: string | undefined): string | null {
  return host && localHost.test(host) ? `http://${host.toLowerCase()}` : null;
}

/** Browsers name the calling page in `Origin`; other clients, and plain page loads, send none. */
export const isSameOrigin = (originHeader: string | undefined, ownOrigin: string): boolean =>
  originHeader === undefined || originHeader === ownOrigin;

export function withOrigin(text: string, origin: string): string {
  return text.replaceAll(LOCAL_ORIGIN, origin).replaceAll(localSocket, origin.replace('http', 'ws'));
}
