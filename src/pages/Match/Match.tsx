import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ExploreFloatingEntries } from '@/features/exploreEntries/ExploreFloatingEntries';
import { classNames } from '@/lib/dom/classNames';
import { useToast } from '@/lib/react/useToast';
import { InviteCard } from './InviteCard';
import { InviteSheet } from './InviteSheet';
import { MATCH_INVITE_CARDS, type RelationType } from './invitations';
import { MatchBackground } from './MatchBackground';
import { ResonanceHero } from './ResonanceHero';
import './Match.css';

const TOAST_MS = 2200;

/** A preview of the relationship test: no invitation is sent yet, whichever option is chosen. */
export default function Match() {
  const { t } = useTranslation('match');
  const [relation, setRelation] = useState<RelationType | null>(null);
  const { toast, show: showToast } = useToast<void>(TOAST_MS);
  // A new key replays the toast's entrance; keeping it afterwards lets the toast fade out.
  const [choiceCount, setChoiceCount] = useState(0);

  function onChoose(): void {
    setRelation(null);
    setChoiceCount(choiceCount + 1);
    showToast();
  }

  return (
    <>
      <MatchBackground />
      <div className="match-page">
        <div className="match-main-scroll">
          <ResonanceHero onInvite={() => setRelation('general')} />
          <h2 className="match-section-head fi fi2">
            <span aria-hidden="true">✦</span>
            {t('section_invite')}
          </h2>
          <div className="match-invite-cards">
            {MATCH_INVITE_CARDS.map((card) => (
              <InviteCard key={card.type} card={card} onClick={() => setRelation(card.type)} />
            ))}
          </div>
        </div>
        <ExploreFloatingEntries />
      </div>
      {relation && <InviteSheet relation={relation} onChoose={onChoose} onClose={() => setRelation(null)} />}
      {choiceCount > 0 && (
        <div key={choiceCount} className={classNames('match-toast', toast && 'show')} role="status">
          <i aria-hidden="true">✦</i>
          {t('toast_unavailable')}
          <small>{t('toast_unavailable_detail')}</small>
        </div>
      )}
    </>
  );
}
