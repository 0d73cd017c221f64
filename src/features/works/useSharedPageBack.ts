import { useLocation, useNavigate } from 'react-router';

/** The router's key for the history entry that the app was started on. */
const INITIAL_LOCATION_KEY = 'default';

/**
 * Back from a page that share links open. A visit that began there has no earlier page,
 * and these pages show no tab bar, so it leads home.
 */
export function useSharedPageBack(): () => void {
  const navigate = useNavigate();
  const isFirstPage = useLocation().key === INITIAL_LOCATION_KEY;
  return () => void (isFirstPage ? navigate('/discover-v2', { replace: true }) : navigate(-1));
}
