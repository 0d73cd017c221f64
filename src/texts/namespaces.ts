import { aiMvVideo } from './aiMvVideo';
import { audioLab } from './audioLab';
import { auth } from './auth';
import { bazi } from './bazi';
import { beatCatcher } from './beatCatcher';
import { circles } from './circles';
import { common } from './common';
import { coverMusic } from './coverMusic';
import { creativeInspiration } from './creativeInspiration';
import { desktopPet } from './desktopPet';
import { developImage } from './developImage';
import type { TextGroup } from './dictionary';
import { discover } from './discover';
import { explore } from './explore';
import { grow } from './grow';
import { guardian } from './guardian';
import { imageWorkDetail } from './imageWorkDetail';
import { inspiration } from './inspiration';
import { match } from './match';
import { mbti } from './mbti';
import { membershipStore } from './membershipStore';
import { memo } from './memo';
import { music } from './music';
import { musicJourney } from './musicJourney';
import { mvWorkDetail } from './mvWorkDetail';
import { my } from './my';
import { pages } from './pages';
import { profile } from './profile';
import { publishWork } from './publishWork';
import { simulator } from './simulator';
import { social } from './social';
import { soulArchive } from './soulArchive';
import { splash } from './splash';
import { stemMixer } from './stemMixer';
import { styleImage } from './styleImage';
import { taskCenter } from './taskCenter';
import { viduVideo } from './viduVideo';

/** Every namespace; the build makes a file of each for every language. */
export const namespaces = {
  common,
  pages,
  memo,
  music,
  coverMusic,
  auth,
  profile,
  guardian,
  circles,
  explore,
  discover,
  my,
  soulArchive,
  inspiration,
  creativeInspiration,
  mbti,
  bazi,
  match,
  grow,
  simulator,
  social,
  developImage,
  beatCatcher,
  musicJourney,
  audioLab,
  splash,
  aiMvVideo,
  stemMixer,
  publishWork,
  imageWorkDetail,
  mvWorkDetail,
  styleImage,
  viduVideo,
  taskCenter,
  desktopPet,
  membershipStore,
} satisfies Record<string, TextGroup>;
