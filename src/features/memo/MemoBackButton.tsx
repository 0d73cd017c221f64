import { useNavigate } from 'react-router';
import { MemoIcon } from './MemoIcon';
import './MemoBackButton.css';

interface MemoBackButtonProps {
  to?: string;
  /** Takes the place of the navigation. */
  onClick?: () => void;
  hidden?: boolean;
}

export function MemoBackButton({ to = '/memo', onClick, hidden }: MemoBackButtonProps) {
  const navigate = useNavigate();
  return (
    <button
      type="button"
      className="memo-back-button"
      aria-label="返回"
      hidden={hidden}
      onClick={onClick ?? (() => navigate(to))}
    >
      <MemoIcon name="back" size={17} />
    </button>
  );
}
