import { createPortal } from 'react-dom';
import type { Toast } from '@/lib/react/useToast';
import './FabToast.css';

/** Shows a toast of `useToast` above the bottom navigation. */
export function FabToast({ toast, className = '' }: { toast: Toast<string> | null; className?: string }) {
  if (!toast) return null;
  return createPortal(
    <div key={toast.id} className={`fab-toast ${className}`.trim()} role="status">
      {toast.message}
    </div>,
    document.body,
  );
}
