import { useLocation } from 'react-router';
import { useLazyModule } from '@/lib/react/useLazyModule';
import { useMusicPlayerControls } from '@/state/playerControls';

const HIDDEN_PATHS = ['/', '/splash', '/auth', '/profile', '/ai-mv-video/vidu'];
const MV_EDITOR_PATH = '/ai-mv-video/editor/';

const hidesPlayer = (path: string): boolean => HIDDEN_PATHS.includes(path) || path.startsWith(MV_EDITOR_PATH);

const loadViews = () => import('./views/PlayerViews');

/**
 * The player's face, floating above every page. It loads when first shown and then keeps its
 * state while hidden.
 */
export function GlobalMusicPlayer() {
  const { visible } = useMusicPlayerControls();
  const { pathname } = useLocation();
  const isShown = visible && !hidesPlayer(pathname);
  const views = useLazyModule(loadViews, isShown);
  return views ? <views.PlayerViews isShown={isShown} /> : null;
}
