import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import type { MATCH_INVITE_CARDS } from './invitations';
import './InviteCard.css';

interface InviteCardProps {
  card: (typeof MATCH_INVITE_CARDS)[number];
  onClick: () => void;
}

export function InviteCard({
  card: { type, icon, textPrefix, tags, tone, animationClass },
  onClick,
}: InviteCardProps) {
  const { t } = useTranslation('match');
  return (
    <button
      type="button"
      className={`match-invite-card fi ${animationClass}`}
      data-type={type}
      onClick={onClick}
    >
      <span className={`match-invite-card-icon ${type}`} aria-hidden="true">
        {icon}
      </span>
      <span className="match-invite-copy">
        <small>{t(`${textPrefix}_label`)}</small>
        <b>{t(`${textPrefix}_title`)}</b>
        {t(`${textPrefix}_subtitle`)}
      </span>
      <span className="match-chevron" aria-hidden="true">
        ›
      </span>
      <span className="match-invite-tags">
        {tags.map((tag) => (
          <span key={tag} className={classNames('match-invite-tag', tone)}>
            {t(tag)}
          </span>
        ))}
      </span>
    </button>
  );
}
