import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { whenIdle } from '@/lib/async/idle';
import { useAuth } from '@/state/auth';
import { fetchSignInPage } from '../signInPage';
import { startReveal } from './reveal';
import { startWaves } from './startWaves';
import './SplashScreen.css';

const TICKS = 7;
const SIGN_IN_FETCH = { timeoutMs: 1200, fallbackMs: 600 };

/** The first page. Its button works as soon as it is known whether somebody is signed in. */
export function SplashScreen() {
  const { t } = useTranslation('splash');
  const navigate = useNavigate();
  const { user, authReady } = useAuth();
  const [wantsIn, setWantsIn] = useState(false);
  const canvas = useRef<HTMLCanvasElement>(null);

  useEffect(() => startWaves(canvas.current!), []);
  useEffect(() => startReveal(), []);

  const isSignedOut = authReady && !user;
  useEffect(() => {
    if (isSignedOut) return whenIdle(() => void fetchSignInPage().catch(() => {}), SIGN_IN_FETCH);
  }, [isSignedOut]);

  useEffect(() => {
    if (!wantsIn || !authReady) return;
    if (user) navigate('/discover-v2', { replace: true });
    else navigate('/auth');
  }, [wantsIn, authReady, user, navigate]);

  return (
    <main className="splash">
      <canvas ref={canvas} className="splash-canvas" />
      <div className="splash-content">
        <p id="sp-phase">{t('phase')}</p>
        <h1 id="sp-logo">VESARO</h1>
        <div id="sp-freq-row" aria-hidden="true">
          {Array.from({ length: TICKS }, (_, index) => (
            <i key={index} />
          ))}
          <span className="splash-node" />
        </div>
        <div id="sp-cta" inert>
          <button type="button" onClick={() => setWantsIn(true)}>
            {t(wantsIn && !authReady ? 'calibrating' : 'enter')}
          </button>
        </div>
      </div>
    </main>
  );
}
