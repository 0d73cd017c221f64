/*
 * Renders cards for upcoming gatherings and one past gathering from constants in this module. Both
 * exported components go through GatheringCard, which turns a day offset into a calendar date
 * through `dateOf`. Dates are worked out from today at each render, so the cards move on with the
 * calendar. Titles, times and the one named place are shown as written, while statuses, the online
 * label and the participant count are translated.
 */
import { useTranslation } from 'react-i18next';
import './Gatherings.css';

/**
 * Doubles as a marker: GatheringCard compares `place` with it and shows the translated online
 * label on a match.
 */
const ONLINE = '线上共修';

interface Gathering {
  /** Counted from the coming Saturday. */
  daysLater: number;
  title: string;
  time: string;
  place: string;
  slots: string;
  status: 'soon' | 'open' | 'ended';
}

/** Sample data, because circles can't schedule gatherings yet. */
const UPCOMING: Gathering[] = [
  {
    daysLater: 0,
    title: '周末夜话 · 聊聊这一周',
    time: '周六 20:30',
    place: ONLINE,
    slots: '18/30',
    status: 'soon',
  },
  {
    daysLater: 8,
    title: '晨间茶会 · 认识新伙伴',
    time: '周日 09:30',
    place: '青岚山茶室',
    slots: '7/12',
    status: 'open',
  },
];
/**
 * An offset of -13 gives a Sunday 6 to 12 days ago, so this date stays in the past whatever today
 * is.
 */
const PAST = { daysLater: -13, title: '周末夜话 · 写给自己的一封信', participants: 41 };

const SATURDAY = 6;

function dateOf(daysLater: number): Date {
  const date = new Date();
  // On a Saturday the difference is 0, and `|| 7` moves on to the next one. Friday (5) adds 1 day,
  // Sunday (0) adds 6. Offset 8 then lands on a Sunday, which has to agree with the weekday
  // written in `time`.
  date.setDate(date.getDate() + (SATURDAY - date.getDay() || 7) + daysLater);
  return date;
}

export const UPCOMING_GATHERINGS = UPCOMING.length;

export function UpcomingGatherings() {
  return UPCOMING.map((gathering) => <GatheringCard key={gathering.title} {...gathering} />);
}

export function PastGathering() {
  const { t } = useTranslation('circles');
  // `participants` is taken out because GatheringCard has no such prop; it reaches the card as the
  // text of `slots`.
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

function GatheringCard({ daysLater, title, time, place, slots, status }: Gathering) {
  const { t } = useTranslation('circles');
  const date = dateOf(daysLater);
  return (
    <article className={`gathering gathering--${status}`}>
      <div className="gathering-date">
        {date.toLocaleDateString('en', { month: 'short' }).toUpperCase()}
        <b>{date.getDate()}</b>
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
