import './AuthToast.css';

/** A passing message at the top of the screen. The caller hides it again. */
export function AuthToast({ message, visible }: { message: string; visible: boolean }) {
  // The on-screen keyboard can move the top of the page out of view, including fixed elements.
  const pushedOut = window.visualViewport?.offsetTop ?? 0;
  return (
    <div className={`auth-toast${visible ? ' show' : ''}`} role="status" style={{ marginTop: pushedOut }}>
      {message}
    </div>
  );
}

/** Shows a message that stays for `ms` milliseconds, even after the page that shows it was left. */
export function leaveToastBehind(message: string, ms: number): void {
  const toast = document.createElement('div');
  toast.className = 'auth-toast show';
  toast.role = 'status';
  toast.textContent = message;
  document.body.append(toast);
  setTimeout(() => toast.remove(), ms);
}
