/*
 * Draws a ticket that plays its tear-off animation when pressed and opens the music journey once
 * that is over. The pressed state drives both the animation class and the guard against a second
 * press.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import './MusicJourneyTicket.css';

/** Slightly longer than the tear-off animation. */
const BOARDING_MS = 620;

/** The entry to the music journey, drawn as a boarding pass. */
export function MusicJourneyTicket() {
  const { t } = useTranslation('discover');
  const navigate = useNavigate();
  const [isBoarding, setBoarding] = useState(false);

  function board(): void {
    // A second press during the 620 ms would start another timer and navigate twice, leaving an
    // extra entry in the history.
    if (isBoarding) return;
    setBoarding(true);
    // Navigating at once would replace the page before the animation could be seen.
    setTimeout(() => navigate('/music-journey'), BOARDING_MS);
  }

  // The label replaces the texts and glyphs inside as the button's accessible name, so a screen
  // reader announces the title instead of the decoration.
  return (
    <button
      type="button"
      className={isBoarding ? 'mjt mjt-boarding' : 'mjt'}
      aria-label={t('mj_title')}
      onClick={board}
    >
      <span className="mjt-record">
        <span className="mjt-disc" />
        <svg viewBox="0 0 56 56" aria-hidden="true">
          <circle cx="52" cy="6" r="3" />
          <path d="M52 6v20l-9 12" />
        </svg>
      </span>
      <span className="mjt-texts">
        <span className="mjt-tag">BOARDING&nbsp;·&nbsp;PASS</span>
        <span className="mjt-title">{t('mj_title')}</span>
        <span className="mjt-number">
          <span className="mjt-wave">∿∿</span> {t('mj_ticket_no')}
        </span>
      </span>
      <span className="mjt-stub">
        <span className="mjt-scissors">✂</span>
        <span className="mjt-arrow">↗</span>
        {t('mj_board')}
      </span>
    </button>
  );
}
