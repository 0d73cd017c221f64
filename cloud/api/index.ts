/*
 * Gathers the route families of the API into one list. A family is a function such as
 * directThreads or follows, which adds its handlers when it is called with the routes and the
 * context, so building the list registers nothing. A new family needs both an import and an entry
 * here. If two families ever match the same request, Hono tries the handler registered first, so
 * the order could then matter.
 */
import type { Family } from '../contract';
import { agreements } from './agreements';
import { appVersion } from './appVersion';
import { audioLab } from './audioLab';
import { commentThreads } from './commentThreads';
import { directThreads } from './directThreads';
import { discoverModules } from './discoverModules';
import { featureToggles } from './featureToggles';
import { follows } from './follows';
import { images } from './images';
import { invitations } from './invitations';
import { legal } from './legal';
import { membership } from './membership';
import { musicCharts } from './musicCharts';
import { musicLibrary } from './musicLibrary';
import { musicVault } from './musicVault';
import { phoneAuth } from './phoneAuth';
import { playerQueues } from './playerQueues';
import { playlistLibrary } from './playlistLibrary';
import { playlists } from './playlists';
import { shareLinks } from './shareLinks';
import { tasks } from './tasks';
import { trialList } from './trialList';
import { works } from './works';

export const families: Family[] = [
  agreements,
  appVersion,
  audioLab,
  commentThreads,
  directThreads,
  discoverModules,
  featureToggles,
  follows,
  images,
  invitations,
  legal,
  membership,
  musicCharts,
  musicLibrary,
  musicVault,
  phoneAuth,
  playerQueues,
  playlistLibrary,
  playlists,
  shareLinks,
  tasks,
  trialList,
  works,
];
