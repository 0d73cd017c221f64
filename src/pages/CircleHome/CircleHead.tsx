import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { LongText } from '@/components/controls/LongText';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { ThemeToggleButton } from '@/components/theme/ThemeToggleButton';
import { CircleCover, CircleEmblem, CircleTags, PathfinderLink } from '@/features/circles/CircleParts';
import { circleAgeInDays } from '@/features/circles/circleAge';
import { copyTextToClipboard } from '@/lib/dom/copyText';
import { publicPageUrl } from '@/platform/urls';
import type { Circle } from '@/services/social/circles';
import type { CircleHomeState } from './useCircleHome';

/** The length of the longest introduction. An announcement can be much longer, and stands above the circle's posts. */
const FIRST_LENGTH = 500;

export function CircleHead({ home }: { home: CircleHomeState }) {
  const { t } = useTranslation('circles');
  const { circle, isPathfinder, hasRequests } = home;

  return (
    <header className="circle-head">
      <div className="circle-head-cover">
        <CircleCover circle={circle} isEager />
        <ThemeToggleButton className="icon-button circle-head-theme" />
      </div>
      <div className="circle-head-identity">
        <CircleEmblem circle={circle} width={200} name={circle?.creator?.display_name} />
        <div>
          <h1>{circle?.name || t('home_circle_fallback')}</h1>
          <p>
            <span>{t('home_members_count', { count: circle?.member_count ?? 0 })}</span>
            <span>{t('home_day_count', { n: circle ? circleAgeInDays(circle.created_at) : 0 })}</span>
          </p>
        </div>
      </div>
      {circle && (
        <div className="circle-head-details">
          {circle.slogan && <p className="circle-head-slogan">{circle.slogan}</p>}
          {circle.creator && (
            <div className="circle-head-pathfinder">
              <PathfinderLink creator={circle.creator}>
                {t('home_pathfinder_label', {
                  name: circle.creator.display_name || t('detail_pathfinder_fallback'),
                })}
              </PathfinderLink>
              {isPathfinder && (
                <Link className="button button--small" to={`/circle/${circle.id}/manage`}>
                  {t('home_manage')}
                  {hasRequests && <span className="circle-head-dot" />}
                </Link>
              )}
            </div>
          )}
          <CircleTags tags={circle.tags} />
          {circle.visibility === 'private' && <InviteLink circleId={circle.id} />}
          <CircleTexts circle={circle} />
        </div>
      )}
    </header>
  );
}

/** Lists don't show a private circle, so others need its link. */
function InviteLink({ circleId }: { circleId: string }) {
  const { t } = useTranslation('common');
  const { tip, showTip } = useTip();

  async function copy(): Promise<void> {
    const isCopied = await copyTextToClipboard(publicPageUrl(`/circle/${circleId}`));
    showTip(t(isCopied ? 'share_sheet.copied' : 'share_sheet.copy_failed'));
  }

  return (
    <p className="circle-head-invite">
      <span>
        <span aria-hidden="true">🔗</span> {t('create_visibility_private_desc', { ns: 'circles' })}
      </span>
      <button type="button" className="button button--small" onClick={copy}>
        {t('share_sheet.copy_link')}
      </button>
      {tip}
    </p>
  );
}

function CircleTexts({ circle: { announcement, description } }: { circle: Circle }) {
  const { t } = useTranslation('circles');
  const [chosen, setChosen] = useState<'announce' | 'intro'>('announce');
  if (!announcement && !description) return null;

  const label = (text: typeof chosen) => (
    <button type="button" aria-pressed={text === chosen} onClick={() => setChosen(text)}>
      {t(`home_${text}_tab`)}
    </button>
  );
  return (
    <section className="circle-head-texts">
      {announcement && description && (
        <div className="circle-head-switch">
          {label('announce')}
          <span aria-hidden="true">|</span>
          {label('intro')}
        </div>
      )}
      <p>
        <LongText
          key={chosen}
          text={(chosen === 'announce' && announcement) || description || ''}
          firstLength={FIRST_LENGTH}
        />
      </p>
    </section>
  );
}
