import { useLocation, useParams } from 'react-router';
import { privateRouteState, readPrivateRouteState } from '@/services/account/routeState';
import type { ProfileWork } from '@/services/works/profileWorks';
import type { WorkAuthor } from './profileWorkToTrack';

/** Router state with which a work's page can show the work before any request. */
interface WorkRouteState {
  work?: ProfileWork;
  author?: WorkAuthor;
}

export const workRouteState = (work: ProfileWork, author?: WorkAuthor): WorkRouteState =>
  privateRouteState({ work, author });

/** For image and MV works. The other types open in the player. */
export const workDetailPath = ({ work_type, id }: ProfileWork): string =>
  `/${work_type}-work/${encodeURIComponent(id)}`;

export const workOwnerId = (work?: ProfileWork | null): string =>
  work?.owner_profile?.id || work?.owner_id || '';

export const userPath = (userId: string): string => `/user/${encodeURIComponent(userId)}`;

export function useWorkRoute(type: 'image' | 'mv') {
  const { workId = '' } = useParams();
  const { work, author }: WorkRouteState = readPrivateRouteState(useLocation().state);
  return {
    workId,
    initialWork: work?.work_type === type ? work : undefined,
    initialAuthor: author?.name ? author : undefined,
  };
}
