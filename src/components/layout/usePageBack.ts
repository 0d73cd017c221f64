import { useNavigate } from 'react-router';

/** The router numbers its history entries. Unlike an entry's key, the number survives a replace. */
const isFirstEntry = (): boolean => window.history.state?.idx === 0;

/** One step back. A visit that began on this page has none before it, and goes to `fallback`. */
export function usePageBack(fallback = '/discover-v2'): () => void {
  const navigate = useNavigate();
  return () => void (isFirstEntry() ? navigate(fallback, { replace: true }) : navigate(-1));
}
