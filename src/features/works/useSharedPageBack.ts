import { useNavigate } from 'react-router';

/** The router numbers its history entries. Unlike an entry's key, the number survives a replace. */
const isFirstEntry = (): boolean => window.history.state?.idx === 0;

/**
 * Back from a page that share links open. A visit that began there has no earlier page,
 * and these pages show no tab bar, so it leads home.
 */
export function useSharedPageBack(): () => void {
  const navigate = useNavigate();
  return () => void (isFirstEntry() ? navigate('/discover-v2', { replace: true }) : navigate(-1));
}
