import { createPortal } from 'react-dom';
import type { Toast } from '@/lib/react/useToast';
import './BeatToast.css';

/** In the body, because it must also show above the lyrics dialog. */
export const BeatToast = ({ toast }: { toast: Toast<string> | null }) =>
  createPortal(
    <div className="beat-toast" role="status">
      {toast && <span key={toast.id}>{toast.message}</span>}
    </div>,
    document.body,
  );
