import { useTranslation } from 'react-i18next';
import './Gatherings.css';

const ONLINE = '线上共修';

interface Gathering {
  month: string;
  day: string;
  title: string;
  time: string;
  place: string;
  slots: string;
  status: 'soon' | 'open' | 'ended';
}

/** Sample data, because circles can't schedule gatherings yet. */
const UPCOMING: Gathering[] = [
  {
    month: 'MAR',
    day: '14',
    title: '满月夜 · 静心共修',
    time: '周六 20:30',
    place: ONLINE,
    slots: '18/30',
    status: 'soon',
  },
  {
    month: 'MAR',
    day: '22',
    title: '春分 · 山间声音漫步',
    time: '周日 09:30',
    place: '青岚山茶室',
    slots: '7/12',
    status: 'open',
  },
];
const PAST = { month: 'FEB', day: '17', title: '新月夜 · 写给自己的一封信', participants: 41 };

export const UPCOMING_GATHERINGS = UPCOMING.length;

export function UpcomingGatherings() {
  return UPCOMING.map((gathering) => <GatheringCard key={gathering.title} {...gathering} />);
}

export function PastGathering() {
  const { t } = useTranslation('circles');
  const { participants, ...gathering } = PAST;
  return (
    <GatheringCard
      {...gathering}
      time={t('activity_status_ended')}
      place={ONLINE}
      slots={t('activity_participants', { n: participants })}
      status="ended"
    />
  );
}

function GatheringCard({ month, day, title, time, place, slots, status }: Gathering) {
  const { t } = useTranslation('circles');
  return (
    <article className={`gathering gathering--${status}`}>
      <div className="gathering-date">
        {month}
        <b>{day}</b>
      </div>
      <div className="gathering-main">
        <h3>{title}</h3>
        <p className="gathering-facts">
          <span>🕘 {time}</span>
          <span>◉ {place === ONLINE ? t('activity_online') : place}</span>
          <span>✦ {slots}</span>
          <span className="gathering-status">· {t(`activity_status_${status}`)}</span>
        </p>
      </div>
    </article>
  );
}
