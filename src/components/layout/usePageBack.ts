import { useNavigate } from 'react-router';

/** The router numbers its history entries. Unlike an entry's key, the number survives a replace. */
const isFirstEntry = (): boolean => window.history.state?.idx === 0;

/** Goes one step back. If the visit began on this page, goes to `fallback`. */
export function usePageBack(fallback = '/discover-v2'): () => void {
  const navigate = useNavigate();
  return () => void (isFirstEntry() ? navigate(fallback, { replace: true }) : navigate(-1));
}
