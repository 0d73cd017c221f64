import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Navigate, useNavigate, useParams } from 'react-router';
import { ComposeButton, CornerBackButton } from '@/components/controls/CornerButton/CornerButton';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { UPCOMING_GATHERINGS, UpcomingGatherings } from '@/features/circles/Gatherings';
import { withLineBreaks } from '@/lib/dom/lineBreaks';
import { useAuth } from '@/state/auth';
import { isEnglish } from '@/texts/languages';
import { CircleChat } from './CircleChat';
import { CircleHead } from './CircleHead';
import { CirclePosts } from './CirclePosts';
import { useCircleChat } from './useCircleChat';
import { useCircleHome } from './useCircleHome';
import './CircleHome.css';

const TABS = {
  moments: { glyph: '✦', word: 'MOMENTS' },
  featured: { glyph: '❖', word: 'FEATURED' },
  activities: { glyph: '◉', word: 'GATHERINGS' },
  space: { glyph: '⊛', word: 'SANCTUM' },
  chat: { glyph: '◈', word: 'CHATROOM' },
};

type Tab = keyof typeof TABS;

/** The members' view of a circle; others are led to the page where they can knock. */
export default function CircleHome() {
  const { circleId = '' } = useParams();
  return <Home key={circleId} circleId={circleId} />;
}

function Home({ circleId }: { circleId: string }) {
  const { t, i18n } = useTranslation('circles');
  const navigate = useNavigate();
  const profileId = useAuth().profile?.id;
  const [tab, setTab] = useState<Tab>('moments');
  const [newlyFeatured, setNewlyFeatured] = useState(0);
  const home = useCircleHome(circleId, profileId);
  const chat = useCircleChat(circleId, profileId, tab === 'chat');

  function selectTab(next: Tab): void {
    setTab(next);
    if (next === 'featured') setNewlyFeatured(0);
    if (next === 'chat') void chat.history.reload();
  }

  const backButton = <CornerBackButton label={t('back_to_circles')} fallback="/circles" />;
  // An unsent message stays on the screen, so that a former member can still copy it.
  const hasUnsent = tab === 'chat' && (chat.draft !== '' || chat.isSending);
  if (home.isOutsider && !home.loading && !hasUnsent) return <Navigate to={`/circle/${circleId}`} replace />;
  if (home.loading || home.hasFailed) {
    return (
      <main className="circle-home">
        {home.loading ? (
          <GlyphNotice role="status">{t('loading')}</GlyphNotice>
        ) : (
          <LoadFailed text={t('detail_load_failed')} onRetry={home.reload} />
        )}
        {backButton}
      </main>
    );
  }

  const { glyph, word } = TABS[tab];
  const badges: Partial<Record<Tab, number>> = { featured: newlyFeatured, activities: UPCOMING_GATHERINGS };
  const tabs = (Object.keys(TABS) as Tab[]).map((id) => ({
    id,
    glyph: TABS[id].glyph,
    label: t(`home_tab_${id}`),
    badge: badges[id],
  }));

  return (
    <main className={tab === 'chat' ? 'circle-home circle-home--chat' : 'circle-home'}>
      <CircleHead home={home} />
      <UnderlineTabs tabs={tabs} active={tab} onSelect={selectTab} />
      <section className="circle-home-panel" role="tabpanel">
        <h2 className="circle-home-title">
          <span aria-hidden="true">{glyph}</span>
          {!isEnglish(i18n.language) && t(`home_title_${tab}`)}
          <span>{word}</span>
        </h2>
        {(tab === 'moments' || tab === 'featured') && (
          <>
            <ComposeButton
              label={t('home_fab_aria')}
              onClick={() => navigate(`/compose?circleId=${encodeURIComponent(circleId)}`)}
            />
            <CirclePosts
              home={home}
              tab={tab}
              glyph={glyph}
              onFeatured={() => setNewlyFeatured((count) => count + 1)}
            />
          </>
        )}
        {tab === 'activities' && (
          <>
            <p className="circle-home-upcoming">{t('home_upcoming_count', { count: UPCOMING_GATHERINGS })}</p>
            <UpcomingGatherings />
          </>
        )}
        {tab === 'space' && (
          <GlyphNotice glyph={glyph} title={t('home_empty_space_title')}>
            {withLineBreaks(t('home_empty_space_text'))}
          </GlyphNotice>
        )}
        {tab === 'chat' && <CircleChat chat={chat} creatorId={home.circle?.creator_id} />}
      </section>
      {tab !== 'chat' && backButton}
    </main>
  );
}
