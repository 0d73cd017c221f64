/*
 * Describes the app's pages as data: an entry joins a path to a component and to the conditions
 * under which it may open. Nothing here enforces the conditions; the code that renders the lists
 * has to. The first list holds pages that stand on their own, the second the tabs inside the
 * common layout, and an entry of either may be a redirect instead of a page. The splash and the
 * discover route are imported directly, while the other pages go through lazyPage, so their code
 * is fetched separately.
 */
import type { ComponentType } from 'react';
import { isNativePlatform } from '@/platform/bridge';
import type { FeatureToggleKey } from '@/services/config/featureToggles/rules';
import type { TextKey } from '@/texts/keys';
import { DiscoverRoute } from './shell/DiscoverRoute';
import { lazyPage } from './shell/lazyPage';
import type { RouteFrameOptions } from './shell/RouteFrame';
import { fetchSignInPage } from './signInPage';
import { SplashScreen } from './splash/SplashScreen';

/**
 * The conditions are independent and add up: '/memo/time-travel' needs a sign-in, the module m1
 * and its toggle. Leaving out a condition means that it doesn't apply, except for isOpen, whose
 * absence demands the sign-in. A new entry without flags is therefore closed to guests. The tab
 * pages are marked open because their layout checks the sign-in, so isOpen and needsProfile may
 * stand together there.
 */
export interface AppRoute {
  /**
   * A segment with a colon is a parameter, and its name is part of the contract with the page:
   * renaming ':circleId' here means renaming it where the page reads it.
   */
  path: string;
  /**
   * Limited by its type to the keys of the page texts. It doesn't identify a route: 'start',
   * 'bazi' and 'roleChat' each belong to two paths.
   */
  name: TextKey<'pages'>;
  /**
   * The type allows no required props, so a page takes its ids from the path and the rest from
   * contexts or its own requests.
   */
  page: ComponentType;
  /** Open without a sign-in, which every other page needs. */
  isOpen?: boolean;
  /** The discover module that the server must permit. */
  module?: `m${number}`;
  /** The feature toggle that must be switched on. */
  toggle?: { key: FeatureToggleKey; redirectTo?: string };
  /** The page reads or writes the account's stored profile, so it opens only after that has been read. */
  needsProfile?: true;
  /** Puts the page into the app column. Without it, the page has its own layout. */
  frame?: RouteFrameOptions;
}

/**
 * An entry without a page, told apart from AppRoute by redirectTo. It carries no conditions of its
 * own; those of the target's entry apply after the move. The target may be in the other list, as
 * with '/discover', a tab path that leads to '/discover-v2' among the routes outside the layout.
 */
export interface Redirect {
  path: string;
  /**
   * A plain string, so the compiler doesn't notice a target that has no entry. When a path is
   * renamed, look for it here and in the toggles' redirectTo as well.
   */
  redirectTo: string;
}

/**
 * Empty but not the same as leaving the frame out: the object puts the page into the app column
 * with the default options, while undefined leaves the page to its own layout.
 */
const SAFE: RouteFrameOptions = {};
/**
 * Switches off the top inset alone; the other options keep their defaults.
 */
const OWN_TOP: RouteFrameOptions = { safeTop: false };
/**
 * Switches off the safe insets as a whole, where OWN_TOP drops just the one at the top.
 */
const OWN_EDGES: RouteFrameOptions = { safe: false };
/**
 * OWN_EDGES with the fluid option added. A page moved between the two keeps its handling of the
 * insets.
 */
const FLUID: RouteFrameOptions = { safe: false, fluid: true };
/**
 * For the music and inspiration pages, which show the bottom navigation although they are outside
 * the tab layout, and so have to ask the frame for it.
 */
const OWN_TOP_WITH_NAV: RouteFrameOptions = { safeTop: false, bottomNav: true };

/**
 * Shared by the five paths under '/ai-mv-video', so one switch opens or closes them together. The
 * const assertion keeps the key a literal; as a mere string it wouldn't fit FeatureToggleKey.
 */
const MV_VIDEO = { key: 'app_feature_04' } as const;
/**
 * With the toggle off, the user is sent to the parent page. '/memo' needs the same module but no
 * toggle, so the redirect can't run into the same closed switch again.
 */
const TIME_TRAVEL = { key: 'app_memo_time_travel', redirectTo: '/memo' } as const;

/**
 * Created once, outside of rendering: a component made during a render would be a new type each
 * time, and React would discard the page's state.
 */
const AuthPage = lazyPage(fetchSignInPage);
/**
 * Named because two entries use it: the result page itself, and the test page, which fetches it
 * ahead. A module that was already loaded isn't requested again, so opening the result after the
 * test needs no connection for its code.
 */
const fetchMbtiResult = () => import('@/pages/MbtiResult/MbtiResultPage');
/**
 * Serves two entries: '/bazi-detail' in the browser, and '/玄学/bazi-detail' on every platform.
 */
const baziChart = lazyPage(() => import('@/pages/BaziDetail/BaziDetailPage'));
/**
 * Takes the place of the page above on native platforms, for '/bazi-detail' alone. The choice is
 * made once, while this module is evaluated, so the platform must be known by then; a later change
 * has no effect on the list. Neither entry sets a frame, so the app column isn't added here in
 * either case.
 */
const framedBaziChart = lazyPage(() => import('@/pages/BaziDetail/BaziDetail'));

/**
 * Some paths fit more than one pattern: '/circle/create' also matches '/circle/:circleId' with
 * "create" as the id. The fixed path stands before the one with the parameter, which keeps the
 * result right even for a matcher that takes the first hit. Keep that order when adding a path
 * below an existing parameter.
 */
export const routes: readonly (AppRoute | Redirect)[] = [
  { path: '/', name: 'start', page: SplashScreen, isOpen: true },
  { path: '/web', redirectTo: '/splash' },
  { path: '/splash', name: 'start', page: SplashScreen, isOpen: true },
  {
    path: '/profile',
    name: 'birth',
    page: lazyPage(() => import('@/pages/Profile/Profile')),
    frame: SAFE,
    needsProfile: true,
  },
  { path: '/auth', name: 'signIn', page: AuthPage, isOpen: true },
  {
    path: '/mbti-test',
    name: 'mbtiTest',
    page: lazyPage(async () => {
      // Awaited before the next fetch starts, so the page that the user is waiting for doesn't
      // share the connection with the preload.
      const test = await import('@/pages/MbtiTest/MbtiTest');
      // The test may be finished offline, and leads there.
      fetchMbtiResult().catch(() => {});
      // The result page's fetch isn't awaited, so a slow or failed one neither delays the test nor
      // shows its error there.
      return test;
    }),
    module: 'm2',
    frame: OWN_EDGES,
  },
  {
    path: '/mbti-result',
    name: 'mbtiResult',
    page: lazyPage(fetchMbtiResult),
    needsProfile: true,
    module: 'm2',
    frame: OWN_EDGES,
  },
  {
    path: '/bazi-detail',
    name: 'bazi',
    page: isNativePlatform() ? framedBaziChart : baziChart,
    module: 'm4',
    needsProfile: true,
  },
  { path: '/玄学/bazi-detail', name: 'bazi', page: baziChart, module: 'm4', needsProfile: true },
  {
    path: '/bazi-chat',
    name: 'baziChat',
    page: lazyPage(() => import('@/pages/BaziChat/BaziChat')),
    module: 'm4',
    needsProfile: true,
  },
  { path: '/role-chat/:roleId', name: 'roleChat', page: lazyPage(() => import('@/pages/RoleChat/RoleChat')) },
  {
    path: '/generic-chat/:roleId',
    name: 'roleChat',
    page: lazyPage(() => import('@/pages/GenericRoleChat/GenericRoleChat')),
  },
  {
    path: '/mbti-chat',
    name: 'mbtiChat',
    page: lazyPage(() => import('@/pages/MbtiChat/MbtiChat')),
    module: 'm2',
    needsProfile: true,
  },
  {
    path: '/simulator',
    name: 'simulator',
    page: lazyPage(() => import('@/pages/LifeSimulator/LifeSimulatorPage')),
    needsProfile: true,
    module: 'm3',
    frame: SAFE,
  },
  {
    path: '/compose',
    name: 'compose',
    page: lazyPage(() => import('@/pages/ComposePost/ComposePost')),
    needsProfile: true,
  },
  {
    path: '/proposal/:proposalId',
    name: 'proposal',
    page: lazyPage(() => import('@/pages/ProposalDetail/ProposalDetail')),
    needsProfile: true,
  },
  {
    path: '/dm/:friendId',
    name: 'directMessage',
    page: lazyPage(() => import('@/pages/DirectMessage/DirectMessage')),
    needsProfile: true,
  },
  {
    path: '/circle/create',
    name: 'circleCreate',
    page: lazyPage(() => import('@/pages/CircleCreate/CircleCreate')),
    frame: SAFE,
    needsProfile: true,
  },
  {
    path: '/circle/:circleId/manage',
    name: 'circleManage',
    page: lazyPage(() => import('@/pages/CircleManage/CircleManage')),
    needsProfile: true,
    frame: SAFE,
  },
  {
    path: '/circle/:circleId/knock',
    name: 'circleKnock',
    page: lazyPage(() => import('@/pages/CircleKnock/CircleKnock')),
    needsProfile: true,
    frame: SAFE,
  },
  {
    path: '/circle/:circleId/home',
    name: 'circleHome',
    page: lazyPage(() => import('@/pages/CircleHome/CircleHome')),
    needsProfile: true,
    frame: SAFE,
  },
  {
    path: '/circle/:circleId',
    name: 'circle',
    page: lazyPage(() => import('@/pages/CircleDetail/CircleDetail')),
    needsProfile: true,
    frame: SAFE,
  },
  {
    path: '/memo',
    name: 'memo',
    page: lazyPage(() => import('@/pages/MemoNav/MemoNav')),
    module: 'm1',
    frame: OWN_TOP,
  },
  { path: '/archive', name: 'vault', page: lazyPage(() => import('@/pages/Archive/Archive')), frame: SAFE },
  {
    path: '/memo/diary',
    name: 'diary',
    page: lazyPage(() => import('@/pages/MemoCreate/MemoCreate')),
    module: 'm1',
    frame: OWN_EDGES,
  },
  {
    path: '/memo/voice',
    name: 'voice',
    page: lazyPage(() => import('@/pages/MemoCreate/MemoVoice')),
    module: 'm1',
    frame: OWN_EDGES,
  },
  {
    path: '/memo/time-travel',
    name: 'timeTravel',
    page: lazyPage(() => import('@/pages/TimeTravel/TimeTravel')),
    module: 'm1',
    toggle: TIME_TRAVEL,
    frame: FLUID,
  },
  {
    path: '/vesaro-music',
    name: 'musicGeneration',
    page: lazyPage(() => import('@/pages/MusicGeneration/MusicGenerationPage')),
    module: 'm5',
  },
  {
    path: '/cover-music',
    name: 'coverMusic',
    page: lazyPage(() => import('@/pages/CoverMusic/CoverMusicPage')),
    module: 'm5',
  },
  {
    path: '/music-studio',
    name: 'musicStudio',
    page: lazyPage(() => import('@/pages/MusicStudio/MusicStudioPage')),
    module: 'm5',
  },
  {
    path: '/audio-lab',
    name: 'audioLab',
    page: lazyPage(() => import('@/pages/AudioLab/AudioLabPage')),
    module: 'm5',
  },
  {
    path: '/stem-mixer',
    name: 'stemMixer',
    page: lazyPage(() => import('@/pages/StemMixer/StemMixerPage')),
    module: 'm5',
  },
  {
    path: '/beat-catcher',
    name: 'beatCatcher',
    page: lazyPage(() => import('@/pages/BeatCatcher/BeatCatcherPage')),
    module: 'm6',
    frame: OWN_TOP,
  },
  {
    path: '/music-mv',
    name: 'music',
    page: lazyPage(() => import('@/pages/MusicInspiration/MusicInspirationPage')),
    frame: OWN_TOP_WITH_NAV,
  },
  {
    path: '/inspiration',
    name: 'inspiration',
    page: lazyPage(() => import('@/pages/CreativeInspiration/CreativeInspiration')),
    frame: OWN_TOP_WITH_NAV,
  },
  {
    path: '/develop-image',
    name: 'developImage',
    page: lazyPage(() => import('@/pages/DevelopImage/DevelopImagePage')),
    module: 'm7',
    frame: OWN_EDGES,
  },
  {
    path: '/cover-studio',
    name: 'coverStudio',
    page: lazyPage(() => import('@/pages/CoverStudio/CoverStudioPage')),
    module: 'm7',
    frame: OWN_EDGES,
  },
  {
    path: '/style-image',
    name: 'styleImage',
    page: lazyPage(() => import('@/pages/StyleImage/StyleImagePage')),
    frame: OWN_EDGES,
  },
  {
    path: '/music-journey',
    name: 'musicJourney',
    page: lazyPage(() => import('@/pages/MusicJourney/MusicJourney')),
    frame: OWN_EDGES,
  },
  {
    path: '/cooperation-view',
    name: 'cooperation',
    page: lazyPage(() => import('@/pages/CooperationView/CooperationView')),
    frame: FLUID,
  },
  {
    path: '/task-center',
    name: 'invitations',
    page: lazyPage(() => import('@/pages/TaskCenter/TaskCenterPage')),
    frame: OWN_EDGES,
  },
  {
    path: '/desktop-pet',
    name: 'desktopPet',
    page: lazyPage(() => import('@/pages/DesktopPet/DesktopPetPage')),
    module: 'm9',
    frame: FLUID,
  },
  {
    path: '/ai-mv-video',
    name: 'mvProjects',
    page: lazyPage(() => import('@/pages/AiMvVideo/AiMvVideoPage')),
    toggle: MV_VIDEO,
  },
  {
    path: '/ai-mv-video/editor/:projectId',
    name: 'mvEditor',
    page: lazyPage(() => import('@/pages/MvEditor/MvEditorPage')),
    toggle: MV_VIDEO,
  },
  {
    path: '/ai-mv-video/simple',
    name: 'mvLyrics',
    page: lazyPage(() => import('@/pages/SimpleLyricVideo/SimpleMvPage')),
    toggle: MV_VIDEO,
  },
  {
    path: '/ai-mv-video/vidu',
    name: 'videoModels',
    page: lazyPage(() => import('@/pages/VideoModelWorkbench/ViduVideoPage')),
    toggle: MV_VIDEO,
    frame: FLUID,
  },
  {
    path: '/ai-mv-video/one-click',
    name: 'oneClickMv',
    page: lazyPage(() => import('@/pages/OneClickMvPage/OneClickMvPage')),
    toggle: MV_VIDEO,
    frame: FLUID,
  },
  {
    path: '/publish-work',
    name: 'publish',
    page: lazyPage(() => import('@/pages/PublishWork/PublishWorkPage')),
    frame: OWN_EDGES,
  },
  {
    path: '/image-work/:workId',
    name: 'imageWork',
    page: lazyPage(() => import('@/pages/ImageWorkDetail/ImageWorkDetail')),
    frame: OWN_EDGES,
  },
  {
    path: '/mv-work/:workId',
    name: 'mvWork',
    page: lazyPage(() => import('@/pages/MvWorkDetail/MvWorkDetail')),
    frame: OWN_EDGES,
  },
  { path: '/discover-v2', name: 'discover', page: DiscoverRoute },
];

/** The tab pages inside `AppLayout`, which requires the sign-in itself. */
export const layoutRoutes: readonly (AppRoute | Redirect)[] = [
  {
    path: '/circles',
    name: 'community',
    page: lazyPage(() => import('@/pages/Circles/Circles')),
    isOpen: true,
    needsProfile: true,
  },
  { path: '/discover', redirectTo: '/discover-v2' },
  {
    path: '/guardian',
    name: 'guardian',
    page: lazyPage(() => import('@/pages/Guardian/Guardian')),
    isOpen: true,
  },
  {
    path: '/explore',
    name: 'explore',
    page: lazyPage(() => import('@/pages/Explore/Explore')),
    isOpen: true,
  },
  { path: '/match', name: 'match', page: lazyPage(() => import('@/pages/Match/Match')), isOpen: true },
  {
    path: '/soul-archive',
    name: 'soulArchive',
    page: lazyPage(() => import('@/pages/SoulArchive/SoulArchive')),
    isOpen: true,
    needsProfile: true,
  },
  {
    path: '/my',
    name: 'my',
    page: lazyPage(() => import('@/pages/My/My')),
    isOpen: true,
    needsProfile: true,
  },
  { path: '/grow', name: 'grow', page: lazyPage(() => import('@/pages/Grow/Grow')), isOpen: true },
  {
    path: '/user/:userId',
    name: 'user',
    page: lazyPage(() => import('@/pages/UserProfile/UserProfile')),
    isOpen: true,
    needsProfile: true,
  },
];
