import type { TFunction } from 'i18next';
import { useTranslation } from 'react-i18next';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { imageCacheKey } from '@/services/media/thumbnailCache/sources';
import { firstCharacter } from '@/services/social/profileDisplay';
import type { InvitationRecord } from '@/services/tasks/invitations';
import { formatTaskReward, type TranslateTask } from '@/services/tasks/taskRewards';
import type { TextKey } from '@/texts/keys';
import { formatTaskTime } from './formatTaskTime';

type StatusTexts = Record<string, TextKey<'taskCenter'>>;

const INVITATION_STATUS: StatusTexts = {
  qualified: 'status_qualified',
  rejected: 'status_rejected',
  review: 'status_review',
};
const REWARD_STATUS: StatusTexts = {
  granted: 'reward_granted',
  partially_revoked: 'reward_partially_revoked',
};

function recordEntries({ invitations, rewards }: InvitationRecord, t: TFunction<'taskCenter'>) {
  const people = invitations.map(({ id, registered_at, display_name, avatar_url, status = '' }) => ({
    id: `invitation-${id}`,
    timestamp: registered_at,
    mark: avatar_url ? (
      <CachedImage cacheKey={imageCacheKey('task-invitation-avatar', avatar_url)} src={avatar_url} />
    ) : (
      firstCharacter(display_name)
    ),
    title: display_name,
    kind: t('record_invitation'),
    status,
    statusText: t(INVITATION_STATUS[status] ?? 'status_pending'),
  }));
  const grants = rewards.map(({ node_snapshot: snapshot, status = '', ...reward }) => ({
    id: `reward-${reward.id}`,
    timestamp: reward.granted_at,
    mark: '✦',
    title: formatTaskReward(
      {
        type: reward.reward_type ?? '',
        value: reward.reward_value,
        key: reward.reward_key,
        display_name: snapshot?.reward_display_name || snapshot?.display_name || reward.node_key,
      },
      t as TranslateTask,
    ),
    kind: t('record_reward'),
    status,
    statusText: t(REWARD_STATUS[status] ?? 'reward_revoked'),
  }));
  return [...people, ...grants].sort((a, b) => Date.parse(b.timestamp) - Date.parse(a.timestamp));
}

export function TaskRecordList({ detail }: { detail: InvitationRecord }) {
  const { t, i18n } = useTranslation('taskCenter');
  const entries = recordEntries(detail, t);
  return (
    <section className="task-band">
      <h2>
        {t('records_title')} <small>{entries.length}</small>
      </h2>
      {entries.length === 0 ? (
        <p>{t('records_empty')}</p>
      ) : (
        <ul className="task-records">
          {entries.map(({ id, mark, title, kind, timestamp, status, statusText }) => (
            <li key={id}>
              <i>{mark}</i>
              <div>
                {title}
                <small>{`${kind} · ${formatTaskTime(timestamp, i18n.language)}`}</small>
              </div>
              <span className={`task-status ${status}`}>{statusText}</span>
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}
