import { useLocation, useNavigate } from 'react-router';
import { useAuth } from '@/state/auth';
import { VaultIcon } from './icons';
import { useVaultButtonDrag } from './useVaultButtonDrag';
import { vaultButtonStyle } from './vaultButtonPlace';
import './FloatingVaultButton.css';

const VAULT_BUTTON_PATHS = ['/discover-v2', '/inspiration'];

/** Opens the creative vault; can be dragged out of the way. */
export function FloatingVaultButton({ visible = true }: { visible?: boolean }) {
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const { user } = useAuth();
  const { dragged, onPointerDown } = useVaultButtonDrag();

  if (!user || !visible || !VAULT_BUTTON_PATHS.includes(pathname)) return null;

  return (
    <button
      type="button"
      className="floating-vault-button"
      aria-label="打开创作仓库"
      title="创作仓库"
      style={vaultButtonStyle(dragged, pathname)}
      onPointerDown={onPointerDown}
      onClick={() => navigate('/archive')}
    >
      <VaultIcon />
    </button>
  );
}
