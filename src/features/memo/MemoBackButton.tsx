/*
 * Gives the shared back button the look of the memo pages and chooses what a click does: a passed
 * `onClick` replaces the navigation altogether, so `to` then has no effect.
 */
import { useNavigate } from 'react-router';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { MemoIcon } from './MemoIcon';
import './MemoBackButton.css';

interface MemoBackButtonProps {
  to?: string;
  /** Called instead of navigating back. */
  onClick?: () => void;
  hidden?: boolean;
}

export function MemoBackButton({ to = '/memo', onClick, hidden }: MemoBackButtonProps) {
  const navigate = useNavigate();
  return (
    <BackButton
      className="memo-back-button"
      label="返回"
      icon={<MemoIcon name="back" size={17} />}
      hidden={hidden}
      onClick={onClick ?? (() => navigate(to))}
    />
  );
}
