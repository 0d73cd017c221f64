import { Navigate, useLocation } from 'react-router';
import { isSharedLink } from '../signIn/redirectTarget';

/** Leads to the sign-in page, and from there back to a friend's link. */
export function SignInRedirect() {
  const { pathname, search } = useLocation();
  const path = pathname + search;
  const query = isSharedLink(path) ? `?redirect=${encodeURIComponent(path)}` : '';
  return <Navigate to={`/auth${query}`} replace />;
}
