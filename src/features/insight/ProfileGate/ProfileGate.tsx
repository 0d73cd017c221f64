import type { ReactNode } from 'react';
import { Navigate } from 'react-router';
import { useAuth } from '@/state/auth';
import './ProfileGate.css';

interface ProfileGateProps {
  /** Where to go for what the page needs and the profile lacks. */
  detour?: string;
  loadingText: string;
  redirectingText: string;
  children: ReactNode;
}

/** Shows a page only to a signed-in user whose profile has what it needs. */
export function ProfileGate({ detour, loadingText, redirectingText, children }: ProfileGateProps) {
  const { user, loading } = useAuth();
  const destination = user ? detour : '/auth';
  if (!loading && !destination) return children;
  return (
    <div className="profile-gate" role="status">
      {loading ? loadingText : redirectingText}
      {!loading && destination && <Navigate to={destination} replace />}
    </div>
  );
}
