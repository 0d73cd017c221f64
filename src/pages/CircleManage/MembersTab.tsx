/*
 * Lists the join requests and the members of a circle, and offers to dissolve it. Approving runs
 * at once, while rejecting, removing and dissolving wait in the question state for a confirmation.
 * The actions belong to management, which also supplies the changed lists after its reload. Both
 * lists are rendered in part at first, though the headings count all entries.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LongText } from '@/components/controls/LongText';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { useGrowingList } from '@/lib/react/useGrowingList';
import { PATHFINDER } from '@/services/social/circles';
import { firstCharacter } from '@/services/social/profileDisplay';
import { formatLocalDateTime } from '@/services/time/dateFormats';
import type { CircleManagement } from './useCircleManagement';

/**
 * The kind also forms the keys of the dialog: 'reject' gives manage_reject_confirm_title and
 * manage_reject_confirm_msg. A new kind needs both texts.
 */
interface Question {
  kind: 'reject' | 'remove' | 'dissolve';
  /**
   * Holds on to the id from its row, so it still means the same request or member if the lists are
   * reloaded while the dialog is open.
   */
  action: () => void;
}

export function MembersTab({ management }: { management: CircleManagement }) {
  const { t } = useTranslation('circles');
  const { circle, requests, members, isDissolving } = management;
  // The div that carries endRef is rendered only while the shown part is shorter than the list, so
  // it goes away with the last entry.
  const shownRequests = useGrowingList(requests);
  const shownMembers = useGrowingList(members);
  // One slot serves all three kinds, so there is at most one open dialog; null means none.
  const [question, setQuestion] = useState<Question | null>(null);
  // Returns a click handler instead of acting itself. Rendering a row with ask('remove', …)
  // therefore changes nothing; the question is set by the click.
  const ask = (kind: Question['kind'], action: () => void) => () => setQuestion({ kind, action });

  return (
    <>
      <section>
        <h2 className="circle-manage-section">
          {t('manage_section_requests')} <span>{requests.length}</span>
        </h2>
        {requests.length === 0 && <GlyphNotice glyph="✦">{t('manage_empty_requests')}</GlyphNotice>}
        <ul>
          {shownRequests.shown.map(({ id, user, message, created_at }) => (
            <li key={id} className="circle-manage-request">
              <Person name={user?.display_name}>
                <time dateTime={created_at}>{formatLocalDateTime(created_at)}</time>
              </Person>
              {message && (
                <p>
                  {t('manage_note_prefix')}
                  <LongText text={message} firstLength={200} />
                </p>
              )}
              <button
                type="button"
                className="button button--small button--primary"
                onClick={() => management.approve(id)}
              >
                {t('manage_approve')}
              </button>
              <button
                type="button"
                className="button button--small"
                onClick={ask('reject', () => management.reject(id))}
              >
                {t('manage_reject_btn')}
              </button>
            </li>
          ))}
        </ul>
        {shownRequests.shown.length < requests.length && <div ref={shownRequests.endRef} />}
      </section>

      <section>
        <h2 className="circle-manage-section">
          {t('manage_section_members')} <span>{members.length}</span>
        </h2>
        <ul>
          {shownMembers.shown.map(({ id, user, user_id, role }) => (
            <li key={id} className="circle-manage-member">
              <Person name={user?.display_name} />
              {role === PATHFINDER ? (
                <span className="circle-manage-role">{t('manage_member_role')}</span>
              ) : (
                <button
                  type="button"
                  className="button button--small"
                  onClick={ask('remove', () => management.remove(user_id))}
                >
                  {t('manage_remove')}
                </button>
              )}
            </li>
          ))}
        </ul>
        {shownMembers.shown.length < members.length && <div ref={shownMembers.endRef} />}
      </section>

      <button
        type="button"
        className="button circle-manage-dissolve"
        disabled={isDissolving}
        onClick={ask('dissolve', management.dissolve)}
      >
        {t(isDissolving ? 'manage_dissolving' : 'manage_dissolve')}
      </button>

      {question && (
        <ConfirmDialog
          open
          danger
          title={t(`manage_${question.kind}_confirm_title`)}
          message={t(`manage_${question.kind}_confirm_msg`, { name: circle?.name })}
          onCancel={() => setQuestion(null)}
          onConfirm={() => {
            // Closes the dialog without waiting for the action, which may take a while. Clearing
            // the state doesn't touch question, a constant of this render, so its action can still
            // be called on the next line.
            setQuestion(null);
            question.action();
          }}
        />
      )}
    </>
  );
}

/**
 * Serves both lists; a request passes its time as children, a member passes none. A null, missing
 * or empty name is shown as the unknown user, and '?' is the fallback for the letter.
 */
function Person({ name, children }: { name: string | null | undefined; children?: ReactNode }) {
  const { t } = useTranslation('circles');
  return (
    <div className="circle-manage-person">
      <span className="circle-manage-letter" aria-hidden="true">
        {firstCharacter(name, '?')}
      </span>
      <div>
        <span className="person-name">{name || t('manage_unknown_user')}</span>
        {children}
      </div>
    </div>
  );
}
