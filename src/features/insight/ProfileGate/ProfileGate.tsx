import type { ReactNode } from 'react';
import { Navigate } from 'react-router';
import { useAuth } from '@/state/auth';
import './ProfileGate.css';

interface ProfileGateProps {
  /** The page on which the user can add what the profile lacks, if anything. */
  detour?: string;
  loadingText: string;
  redirectingText: string;
  children: ReactNode;
}

/** Shows a page only to signed-in users whose profile has the required data. */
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
