import './AuthToast.css';

/** A passing message at the top of the screen; whoever shows it hides it again. */
export function AuthToast({ message, visible }: { message: string; visible: boolean }) {
  return (
    <div className={`auth-toast${visible ? ' show' : ''}`} role="status">
      {message}
    </div>
  );
}

/** Keeps a message up for the time, whatever page is there: the one that said it leaves at once. */
export function leaveToastBehind(message: string, ms: number): void {
  const toast = document.createElement('div');
  toast.className = 'auth-toast show';
  toast.role = 'status';
  toast.textContent = message;
  document.body.append(toast);
  setTimeout(() => toast.remove(), ms);
}
