/*
 * Lays out one entry of an inbox list: something at the front, a text block, and optional controls
 * at the end. The text block becomes a button only when the row can be opened. Lead and controls
 * are its siblings, so that they can be clicked without opening the row. The avatar link and the
 * unread badge are also used on their own by the screens.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { UserAvatar } from '@/components/media/UserAvatar/UserAvatar';
import { userPath } from '@/features/works/workRoutes';
import { cutText } from '@/lib/cutText';
import { classNames } from '@/lib/dom/classNames';
import { formatBadgeCount } from '@/lib/numbers';
import { profileDisplayName } from '@/services/social/profileDisplay';
import type { PublicProfile } from '@/services/social/publicProfiles';
import { formatInboxTime } from './formatInboxTime';
import './InboxRow.css';

/** More than its lines hold. */
const MAX_LENGTH = 300;

interface InboxRowProps {
  /** For the list's scroll position. */
  id?: string;
  /**
   * Rendered outside the text button, so it may be clickable itself, as PersonLink is.
   */
  lead: ReactNode;
  title: ReactNode;
  summary: string;
  body?: string;
  /**
   * Above zero it shows the badge and also styles the whole row as unread.
   */
  unreadCount?: number;
  time?: string | null;
  /**
   * Without it the text is a plain div, and only the lead and the controls can react to clicks.
   */
  onOpen?: () => void;
  /** The row's own controls, at its end. */
  children?: ReactNode;
}

/**
 * For zero this returns false, which React renders as nothing.
 */
export function UnreadBadge({ count }: { count: number }) {
  return count > 0 && <span className="inbox-badge">{formatBadgeCount(count)}</span>;
}

export function InboxRow({
  id,
  lead,
  title,
  summary,
  body,
  unreadCount = 0,
  time,
  onOpen,
  children,
}: InboxRowProps) {
  const { t } = useTranslation('my');
  // The type and onClick attributes are spread in under the same condition, so the div gets
  // neither.
  const Text = onOpen ? 'button' : 'div';
  return (
    <li className={classNames('inbox-row', unreadCount > 0 && 'is-unread')} data-card-id={id}>
      {lead}
      <Text className="inbox-row-text" {...(onOpen && { type: 'button', onClick: onOpen })}>
        <span className="inbox-row-title">
          <strong className="person-name">{title}</strong>
          <UnreadBadge count={unreadCount} />
        </span>
        <span className="inbox-row-summary">{cutText(summary, MAX_LENGTH, '…')}</span>
        {time && <time dateTime={time}>{formatInboxTime(time, t)}</time>}
        {body && <span className="inbox-row-body">{cutText(body, MAX_LENGTH, '…')}</span>}
      </Text>
      {children}
    </li>
  );
}

/** An avatar that links to the person's page. */
export function PersonLink({ person, size }: { person: PublicProfile; size: number }) {
  const navigate = useNavigate();
  return (
    <UserAvatar
      avatarUrl={person.avatar_url}
      displayName={profileDisplayName(person)}
      size={size}
      onClick={() => navigate(userPath(person.id))}
    />
  );
}
