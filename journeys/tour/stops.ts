/*
 * Describes the places that the tours visit: which URL to open, what to tap there and which
 * selector proves that the content has arrived. Small builders create the `Stop` objects, and the
 * group functions combine them into lists. Those functions take a `TourContent`, whose ids go into
 * the URLs and whose `isFilled` decides what a page is expected to show. Stops that need no
 * account content are plain constants. Tours visit a list in its order, which matters where one
 * stop leaves something open.
 */
import type { TourContent } from './accounts';

/**
 * The name is also a key: `TOUR_STOPS`, `OFFLINE_TEXTS`, `UNREACHABLE_STOPS` and the screenshot
 * files go by it. It must be unique, and renaming a stop means changing those entries, too.
 */
export interface Stop {
  /** The name in reports and screenshots. */
  name: string;
  /** The path in the route table, or that of a standalone document. */
  route: string;
  /**
   * The address that is really opened: the route with its parameter filled in, or with a query
   * added.
   */
  url: string;
  /** A CSS selector that only matches once the content shows. */
  content: string;
  /** The same for the document inside the page's iframe. */
  framed?: string;
  /** CSS selectors of the controls that open the content, in the order of the taps. */
  taps?: string[];
}

/**
 * What a builder may add to or replace in a plain stop.
 */
type StopDetails = Partial<Pick<Stop, 'url' | 'framed' | 'taps'>>;

/**
 * The details are spread last, so a `url` among them replaces the default, which is the route
 * itself. A route with a parameter therefore needs its own `url`.
 */
const stop = (name: string, route: string, content: string, details: StopDetails = {}): Stop => ({
  name,
  route,
  url: route,
  content,
  ...details,
});

/** A stop at a route whose parameter is `id`. */
const stopAt = (name: string, route: string, id: string, content: string): Stop =>
  stop(name, route, content, { url: route.replace(/:\w+/, id) });

/**
 * The query stays out of `route`, which has to equal a path in the route table. For example,
 * `my-messages` has the route `/my` but opens `/my?tab=messages`.
 */
const withQuery = (name: string, route: string, query: string, content: string): Stop =>
  stop(name, route, content, { url: `${route}?${query}` });

/** The splash screen enables its button last. */
const SPLASH = '#sp-cta:not([inert])';
/**
 * Shown by the `birth` stop, and also expected on the chart pages when the account has no content.
 */
const BIRTH_FORM = '.wheel-picker';
const MBTI_INTRO = '.intro-title';
/**
 * Places count from 1. Choosing by place works in any language, but a tab inserted before this one
 * shifts the number.
 */
const tab = (place: number) => `[role="tab"]:nth-child(${place})`;

/**
 * `goTo` relies on this to choose between a page load and a navigation inside the running app.
 */
export const isDocument = ({ route }: Stop): boolean => route.endsWith('.html');

/** The pages for visitors who haven't signed in. */
export const signedOutStops: Stop[] = [
  stop('start', '/', SPLASH),
  stop('splash', '/splash', SPLASH),
  stop('web', '/web', SPLASH),
  stop('sign-in', '/auth', '.auth-card'),
  stop('discover-redirect', '/discover', '.auth-card'),
];

/**
 * Every page of the app for a signed-in account. Where a new account is redirected, `content` matches the
 * page that it is led to.
 */
export const appStops = (content: TourContent): Stop[] => [
  ...tabStops(content),
  ...insightStops(content),
  ...communityStops(content),
  ...creationStops(content),
  ...mvStops(content),
];

/** Content behind a tab or a collapsed section, for an account that has some. */
export function panelStops({ circleId }: TourContent): Stop[] {
  // Opens the section first, then makes the further taps inside it. For example, `image-viewer`
  // taps the button of section 4 and then `.ag-card-open`.
  const vaultSection = (name: string, place: number, content: string, ...taps: string[]) =>
    stop(`vault-${name}`, '/archive', content, {
      taps: [`.vault-section:nth-child(${place}) > button`, ...taps],
    });
  // Finds the row by its glyph and not by a label, so that the stop doesn't depend on the language
  // of the tour.
  const inboxScreen = (name: string, glyph: string) =>
    stop(`my-${name}`, '/my', '.inbox-screen-body .inbox-row', {
      url: '/my?tab=messages',
      taps: [`.inbox-row:has-text("${glyph}") .inbox-row-text`],
    });
  // `player` has to stay last, because the opened player would cover what other stops tap.
  return [
    vaultSection('music', 1, '.song-card'),
    vaultSection('memos', 2, '.vault-memo-card'),
    vaultSection('mvs', 3, '.mv-tile'),
    vaultSection('images', 4, '.ag-gallery img'),
    vaultSection('song-sheet', 1, '.sd-dock', '.song-card-texts'),
    vaultSection('playlist-sheet', 1, '.pls-track', '.vault-playlist-card:nth-child(2)'),
    vaultSection('memo-editor', 2, '.memo-editor-actions', '.vault-memo-card', '.memo-viewer-close + button'),
    vaultSection('image-viewer', 4, '.ag-viewer-actions', '.ag-card-open'),
    stop('music-sheet', '/music-mv', '.sd-dock', { taps: ['.insp-track-main'] }),
    stop('music-drawer', '/music-mv', '.music-detail-drawer.is-open li', { taps: ['.insp-playlist'] }),
    inboxScreen('contacts', '♡'),
    inboxScreen('interactions', '✦'),
    stop('circles', '/circles', '.circle-card', { taps: [tab(2)] }),
    stop('circle-chat', '/circle/:circleId/home', '.thread-row-main', {
      url: `/circle/${circleId}/home`,
      taps: [tab(5)],
    }),
    stop('music-generation-pro', '/vesaro-music', `${tab(2)}[aria-selected="true"]`, { taps: [tab(2)] }),
    stop('settings', '/my', '[role="dialog"]', { taps: ['.discover-sidebar-trigger'] }),
    stop('player', '/task-center', '.gmp-panel', { taps: ['.gmp-bar .gmp-icon-btn:last-of-type'] }),
  ];
}

/** Each of these needs a page load. */
export const documentStops: Stop[] = [
  stop('doc-cooperation', '/assets/cooperation/index.html', '.coop-screen:not([hidden])'),
  stop('doc-mbti-test', '/mbti/test.html', MBTI_INTRO),
  stop('doc-mbti-test-v3', '/mbti/test简繁英V3.html', MBTI_INTRO),
  stop('doc-mbti-result', '/mbti/result.html', '.result-title'),
  stop('doc-bazi', '/bazi-detail.html', '.bazi-section-head'),
  stop('doc-bazi-template', '/八字排盘模版V3.html', '.bazi-pillar-row'),
  stop('doc-simulator', '/life-simulator/index.html', '.life-charts'),
  stop('doc-simulator-guide', '/life-simulator/guide.html', '.life-guide-opening'),
];

/**
 * For an account with content, `my` must show a work. For a new one, the panel itself is enough.
 */
const tabStops = ({ isFilled, otherProfileId }: TourContent): Stop[] => [
  stop('discover', '/discover-v2', '.dv2-module'),
  stop('music', '/music-mv', '.insp-track-texts'),
  stop('inspiration', '/inspiration', '.work-card'),
  stop('guardian', '/guardian', '.question-sphere'),
  stop('explore', '/explore', '.star-chain-canvas'),
  stop('match', '/match', '.match-invite-cards'),
  stop('grow', '/grow', '.grow-content-card'),
  stop('my', '/my', isFilled ? '.work-card' : '.profile-tabs-panel'),
  stop('tasks', '/task-center', '.task-code'),
  withQuery('my-messages', '/my', 'tab=messages', '.profile-tabs-panel button'),
  stop('music-journey', '/music-journey', '.mj-node'),
  stopAt('user', '/user/:userId', otherProfileId, '.work-card'),
  stop('cooperation', '/cooperation-view', '.cooperation-view', { framed: '.coop-screen:not([hidden])' }),
  stop('desktop-pet', '/desktop-pet', '.desktop-pet-hero'),
];

/**
 * Both chat routes with a `:roleId` are opened with the fixed id `guardian`, for example as
 * `/role-chat/guardian`.
 */
function insightStops({ isFilled }: TourContent): Stop[] {
  // Without content, the chart pages are expected to lead to the birth form. With content,
  // `bazi-chat` holds the chart in an iframe, so that stop waits for `.analysis-guide` on the page
  // and for `.bazi-pillar` in the frame.
  const chart = isFilled ? '.bazi-pillar' : BIRTH_FORM;
  return [
    withQuery('birth', '/profile', 'from=edit', BIRTH_FORM),
    stop('soul-archive', '/soul-archive', '.soul-section'),
    stop('bazi', '/bazi-detail', chart),
    stop('mbti-test', '/mbti-test', '.mbti-test-host', { framed: MBTI_INTRO }),
    stop('bazi-alias', '/玄学/bazi-detail', chart),
    stop('mbti-result', '/mbti-result', '.result-title'),
    isFilled
      ? stop('bazi-chat', '/bazi-chat', '.analysis-guide', { framed: chart })
      : stop('bazi-chat', '/bazi-chat', BIRTH_FORM),
    stopAt('role-chat', '/role-chat/:roleId', 'guardian', '.plain-role-chat'),
    isFilled
      ? stop('mbti-chat', '/mbti-chat', '.mbti-chat-result')
      : stop('mbti-chat', '/mbti-chat', '.mbti-test-host', { framed: MBTI_INTRO }),
    stopAt('generic-chat', '/generic-chat/:roleId', 'guardian', '.role-intro'),
    stop('simulator', '/simulator', '.life-charts'),
  ];
}

function communityStops(content: TourContent): Stop[] {
  const { isFilled, circleId } = content;
  // Users who aren't members are redirected to the circle's public page.
  const inCircle = (content: string) => (isFilled ? content : '.circle-detail-description');
  // `community` shares the route `/circles` with the panel stop `circles`, and only the tapped tab
  // tells them apart. For an account without content, `circle-home` and `circle-manage` expect the
  // same selector as `circle`.
  return [
    stop('community', '/circles', '.feed-card', { taps: [tab(1)] }),
    stop('compose', '/compose', '.compose-form'),
    stopAt('proposal', '/proposal/:proposalId', content.proposalId, '.proposal-card'),
    stopAt(
      'direct-message',
      '/dm/:friendId',
      content.threadId,
      isFilled ? '.thread-row-main' : '.thread-input',
    ),
    stopAt('circle-home', '/circle/:circleId/home', circleId, inCircle('.circle-home .feed-card')),
    stop('circle-create', '/circle/create', '.circle-create-tag-input'),
    stopAt('circle', '/circle/:circleId', circleId, '.circle-detail-description'),
    stopAt('circle-manage', '/circle/:circleId/manage', circleId, inCircle('.circle-manage-person')),
    stopAt('circle-knock', '/circle/:circleId/knock', circleId, '.knock-form-circle'),
    stopAt('image-work', '/image-work/:workId', content.imageWorkId, '.work-gallery'),
    stop('publish', '/publish-work', '.publish-picker'),
    stopAt('mv-work', '/mv-work/:workId', content.mvWorkId, '.mv-video-player__video'),
  ];
}

/**
 * With a stem group, the mixer is opened on it and must show tracks: an id of `g1` gives
 * `/stem-mixer?group_id=g1`. Without one, the choice of a source is the expected content.
 */
const creationStops = ({ stemGroupId }: TourContent): Stop[] => [
  stop('vault', '/archive', '.vault-section-title'),
  stop('memo', '/memo', '.memo-scene-action'),
  stop('memo-diary', '/memo/diary', '.diary-dock'),
  stop('time-travel', '/memo/time-travel', '.travel-layout'),
  stop('memo-voice', '/memo/voice', '.memo-capture-button'),
  stop('music-studio', '/music-studio', '.studio-entry-head'),
  stop('music-generation', '/vesaro-music', '.vm-panel'),
  stop('cover-music', '/cover-music', '.form-choice-cards'),
  stop('audio-lab', '/audio-lab', '.audio-lab-controls'),
  stemGroupId
    ? withQuery('stem-mixer', '/stem-mixer', `group_id=${stemGroupId}`, '[data-track-id]')
    : stop('stem-mixer', '/stem-mixer', '.mixer-source-buttons'),
  stop('beat-catcher', '/beat-catcher', '.beat-track'),
  stop('develop-image', '/develop-image', '.develop-reference-add'),
  stop('cover-studio', '/cover-studio', '.cover-studio-hint'),
  stop('style-image', '/style-image', '.style-preset'),
];

/**
 * The project id goes into two URLs even when the account has no content. The workspace must then
 * show the song form, and the editor its load failure, so `.load-failed` is the passing result
 * there.
 */
const mvStops = ({ isFilled, mvProjectId }: TourContent): Stop[] => [
  stop('mv-projects', '/ai-mv-video', '.ai-mv-project-head'),
  stop('mv-lyrics', '/ai-mv-video/simple', '.simple-mv-fields'),
  withQuery(
    'mv-workspace',
    '/ai-mv-video',
    `project=${mvProjectId}`,
    isFilled ? '.mv-clip-card' : '.mv-song-form',
  ),
  stopAt(
    'mv-editor',
    '/ai-mv-video/editor/:projectId',
    mvProjectId,
    isFilled ? '.mv-editor-clip' : '.mv-editor-status .load-failed',
  ),
  stop('mv-video-models', '/ai-mv-video/vidu', '.vidu-modes'),
  stop('mv-one-click', '/ai-mv-video/one-click', '.one-click-contract'),
];
