import { type CSSProperties, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { type UiLanguage, uiLanguage } from '@/texts/languages';
import { VaultBoxIcon } from './icons';
import { lastEditText, recordCountText, stripTitle } from './model/entryStrip';
import { useRecordTally } from './useRecordTally';
import './CreativeVaultCard.css';

const ACCENTS = { orange: '#D97757', blue: '#5BB3D6', purple: '#B79BD6', teal: '#74D0C5', gold: '#C8A677' };

export interface CreativeVaultCardProps {
  /** Defaults to the app's language. */
  lang?: string;
  accent?: keyof typeof ACCENTS;
  /** Opens the memo page by default. */
  onClick?: () => void;
  className?: string;
  /** Smaller, without the statistics. */
  compact?: boolean;
}

/** The link to the vault, which shows how much it contains. */
export function CreativeVaultCard({
  lang,
  accent = 'orange',
  onClick,
  className = '',
  compact = false,
}: CreativeVaultCardProps) {
  const { i18n } = useTranslation();
  const navigate = useNavigate();
  const language = uiLanguage(lang ?? i18n.language);

  return (
    <button
      type="button"
      className={`vault-strip ${className}`.trim()}
      data-lang={language}
      data-compact={compact}
      style={{ '--cv-accent': ACCENTS[accent] ?? ACCENTS.orange } as CSSProperties}
      onClick={() => (onClick ? onClick() : navigate('/memo'))}
    >
      <VaultBoxIcon size={compact ? 20 : 28} />
      <span className="vault-strip-texts">
        <span className="vault-strip-title">{stripTitle(language)}</span>
        {!compact && <Statistics language={language} />}
      </span>
      <span className="vault-strip-arrow" aria-hidden="true">
        →
      </span>
    </button>
  );
}

function Statistics({ language }: { language: UiLanguage }) {
  const element = useRef<HTMLSpanElement>(null);
  const { count, lastEditAt } = useRecordTally(element);
  return (
    <span ref={element} className="vault-strip-statistics">
      {count !== null && recordCountText(count, language)}
      {lastEditAt > 0 && (
        <>
          {count !== null && ' · '}
          <span className="vault-strip-edited">{lastEditText(Date.now() - lastEditAt, language)}</span>
        </>
      )}
    </span>
  );
}
