import './AuthToast.css';

/** A passing message at the top of the screen; whoever shows it hides it again. */
export function AuthToast({ message, visible }: { message: string; visible: boolean }) {
  return (
    <div className={`auth-toast${visible ? ' show' : ''}`} role="status">
      {message}
    </div>
  );
}
