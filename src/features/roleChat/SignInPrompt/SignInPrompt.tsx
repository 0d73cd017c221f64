/*
 * Shows a text and a button that leads to the /auth route; the caller supplies both wordings.
 */
import { useNavigate } from 'react-router';
import './SignInPrompt.css';

export function SignInPrompt({ text, action }: { text: string; action: string }) {
  const navigate = useNavigate();
  return (
    <div className="role-sign-in">
      <p>{text}</p>
      <button type="button" className="button button--primary" onClick={() => navigate('/auth')}>
        {action}
      </button>
    </div>
  );
}
